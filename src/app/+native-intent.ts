export { takeLink as redirectSystemPath } from "@/shell/earlyLinks";
