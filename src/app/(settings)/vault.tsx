export { Vault as default } from "@/capabilities/secrets/Vault";
