export { ServerScreen as default } from "@/account/signIn/ServerScreen";
