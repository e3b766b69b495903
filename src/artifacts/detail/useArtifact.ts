/** One file and its versions. Whatever arrives after another version was chosen is dropped. */
import { useEffect, useReducer, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { writeArtifactCacheFile } from "@/client/files/artifactCache";
import { getArtifactById, listArtifactVersions } from "@/client/files/artifactRequests";
import type { ProcedureReply } from "@/contract/procedures/types";
import type { Artifact } from "@/contract/thread/artifacts";
import { isAttachmentImageMimeType } from "@/contract/thread/attachments";
import { t } from "@/i18n/translate";
import { files } from "@/platform/files";
import type { Place } from "@/platform/place";

export type ArtifactVersion = ProcedureReply<"artifacts/listVersions">[number];

export type Preview =
  | { kind: "html"; text: string }
  | { kind: "markdown"; text: string }
  | { kind: "image"; uri: string }
  | { kind: "unsupported" };

export interface OpenArtifact {
  artifact: Artifact;
  /** Where the device keeps the file. */
  uri: string;
  preview: Preview;
}

export function useArtifact(artifactId: string) {
  const [versions, setVersions] = useState<readonly ArtifactVersion[]>([]);
  const [selectedId, select] = useState<string>();
  const [attempt, retry] = useReducer((count: number) => count + 1, 0);
  const [state, setState] = useState<{ open?: OpenArtifact; error?: string }>({});

  useEffect(() => {
    let isWanted = true;
    setVersions([]);
    select(undefined);
    // Without the list there is still the version that was asked for.
    listArtifactVersions(artifactId)
      .catch(() => [])
      .then((listed) => {
        if (!isWanted) return;
        setVersions(listed);
        select(listed[0]?.id ?? artifactId);
      });
    return () => {
      isWanted = false;
    };
  }, [artifactId, attempt]);

  useEffect(() => {
    let isWanted = true;
    setState({});
    if (selectedId === undefined) return;
    openVersion(selectedId).then(
      (open) => isWanted && setState({ open }),
      (failure) =>
        isWanted && setState({ error: errorText(failure, t("Could not load this artifact.")) }),
    );
    return () => {
      isWanted = false;
    };
  }, [selectedId]);
  return { ...state, versions, select, retry };
}

async function openVersion(id: string): Promise<OpenArtifact> {
  const { contentBase64, ...artifact } = await getArtifactById(id);
  // The device decodes the content while it writes. A script would stand still over a large file.
  const place = writeArtifactCacheFile(artifact.id, artifact.mimeType, contentBase64);
  return { artifact, uri: files.uri(place), preview: previewOf(artifact.mimeType, place) };
}

function previewOf(mimeType: string, place: Place): Preview {
  if (mimeType === "text/html") return { kind: "html", text: files.readText(place) };
  if (mimeType === "text/markdown") return { kind: "markdown", text: files.readText(place) };
  if (isAttachmentImageMimeType(mimeType)) return { kind: "image", uri: files.uri(place) };
  return { kind: "unsupported" };
}
