export { AboutScreen as default } from "@/account/info/AboutScreen";
