export { AiDataSharing as default } from "@/account/dataSharing/AiDataSharing";
