export { KidsAdd as default } from "@/kids/parent/KidsAdd";
