export { BotProfile as default } from "@/bots/profile/BotProfile";
