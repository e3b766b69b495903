export { Integrations as default } from "@/capabilities/integrations/Integrations";
