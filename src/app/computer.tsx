export { Computer as default } from "@/computer/Computer";
