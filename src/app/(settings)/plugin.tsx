export { PluginScreen as default } from "@/capabilities/plugins/PluginScreen";
