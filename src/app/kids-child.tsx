export { KidsChild as default } from "@/kids/child/KidsChild";
