export { KidsScreen as default } from "@/kids/parent/KidsScreen";
