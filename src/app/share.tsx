export { ShareRoute as default } from "@/bots/share/ShareRoute";
