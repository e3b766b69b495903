export { Models as default } from "@/capabilities/models/Models";
