export { ChildRoute as default } from "@/kids/child/ChildRoute";
