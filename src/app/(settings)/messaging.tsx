export { MessagingSettings as default } from "@/account/messaging/MessagingSettings";
