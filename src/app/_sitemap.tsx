/** The router's own list of all screens is for developers, and can't be drawn on a phone. */
export { NotFound as default } from "@/shell/NotFound";
