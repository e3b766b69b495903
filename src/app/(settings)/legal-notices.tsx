export { LegalNoticesScreen as default } from "@/account/info/LegalNoticesScreen";
