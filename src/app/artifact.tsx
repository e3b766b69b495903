export { ArtifactDetailScreen as default } from "@/artifacts/detail/ArtifactDetailScreen";
