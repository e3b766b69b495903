export { FeedbackScreen as default } from "@/account/info/FeedbackScreen";
