export { ThreadRoute as default } from "@/thread/screen/ThreadRoute";
