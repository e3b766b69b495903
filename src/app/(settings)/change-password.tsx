export { ChangePassword as default } from "@/account/security/ChangePassword";
