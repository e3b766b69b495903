export { GroupSettingsScreen as default } from "@/bots/groups/GroupSettingsScreen";
