export { ApprovalRules as default } from "@/capabilities/approvals/ApprovalRules";
