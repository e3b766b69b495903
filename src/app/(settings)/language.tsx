export { Language as default } from "@/account/info/Language";
