export { SettingsModelPickerScreen as default } from "@/capabilities/models/picker/SettingsModelPickerScreen";
