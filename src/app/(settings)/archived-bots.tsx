export { ArchivedBots as default } from "@/home/archived/ArchivedBots";
