export { KidsPin as default } from "@/kids/parent/KidsPin";
