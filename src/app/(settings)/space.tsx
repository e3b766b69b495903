export { SpaceSettings as default } from "@/account/space/SpaceSettings";
