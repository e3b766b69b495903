export { FeedbackScreen as default } from "@/account/support/FeedbackScreen";
