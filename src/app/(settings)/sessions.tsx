export { SessionsScreen as default } from "@/account/security/SessionsScreen";
