export { KidsProfileScreen as default } from "@/kids/parent/KidsProfileScreen";
