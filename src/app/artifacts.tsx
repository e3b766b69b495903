export { ArtifactsScreen as default } from "@/artifacts/list/ArtifactsScreen";
