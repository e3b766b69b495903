export { Secret as default } from "@/capabilities/secrets/Secret";
