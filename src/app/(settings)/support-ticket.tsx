export { SupportTicketScreen as default } from "@/account/support/SupportTicketScreen";
