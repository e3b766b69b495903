export { HomeRoute as default } from "@/home/session/HomeRoute";
