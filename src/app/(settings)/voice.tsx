export { UnbuiltScreen as default } from "@/shell/UnbuiltScreen";
