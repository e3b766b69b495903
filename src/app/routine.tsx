export { RoutineDetail as default } from "@/bots/routines/RoutineDetail";
