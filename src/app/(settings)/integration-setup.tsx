export { IntegrationSetup as default } from "@/capabilities/integrations/IntegrationSetup";
