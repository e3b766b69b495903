export { Routines as default } from "@/bots/routines/Routines";
