export { TeamConversationSettings as default } from "@/account/messaging/TeamConversationSettings";
