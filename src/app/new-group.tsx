export { NewGroup as default } from "@/bots/create/NewGroup";
