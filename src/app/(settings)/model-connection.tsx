export { ModelConnection as default } from "@/capabilities/models/connection/ModelConnection";
