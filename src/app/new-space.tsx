export { NewSpace as default } from "@/bots/create/NewSpace";
