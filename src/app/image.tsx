export { ImageScreen as default } from "@/artifacts/viewer/ImageScreen";
