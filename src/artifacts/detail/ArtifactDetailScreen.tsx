/** One file: what is in it, its versions, and ways to hand it on or be rid of it. */
import { router, useLocalSearchParams, useNavigation } from "expo-router";
import { useLayoutEffect } from "react";
import { StyleSheet, View } from "react-native";
import { alertFailure } from "@/client/errors/alertFailure";
import { artifactThreadTarget } from "@/client/files/artifactRequests";
import { shareLocalFile } from "@/client/files/sharing";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { HeaderButton } from "@/ui/header/threadHeader";
import { LoadFailure, LoadingIndicator } from "@/ui/layout/LoadState";
import { useSideInsets } from "@/ui/layout/useSplitView";
import { goBack } from "@/ui/navigation/goBack";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { confirmArtifactRemoval } from "../confirmArtifactRemoval";
import { ArtifactPreview } from "./ArtifactPreview";
import { type OpenArtifact, useArtifact } from "./useArtifact";
import { VersionPill } from "./VersionPill";

export function ArtifactDetailScreen() {
  useI18n();
  const { background } = useMobileTokens();
  const { artifactId = "" } = useLocalSearchParams<{ artifactId?: string }>();
  const { open, error, versions, select, retry } = useArtifact(artifactId);
  useHeader(open, artifactId, versions.length);
  return (
    <View style={[styles.page, { backgroundColor: background }, useSideInsets()]}>
      {open ? (
        <ArtifactPreview
          preview={open.preview}
          name={open.artifact.name}
          onOpenImage={imageOpening(open)}
          header={
            versions.length > 1 && (
              <VersionPill shown={open.artifact} versions={versions} onSelect={select} />
            )
          }
        />
      ) : (
        <View style={styles.centred}>
          {error ? <LoadFailure message={error} onRetry={retry} /> : <LoadingIndicator />}
        </View>
      )}
    </View>
  );
}

/** The viewer finds an image by the chat that it belongs to. */
function imageOpening({ artifact }: OpenArtifact) {
  const target = artifactThreadTarget(artifact);
  if (!target) return undefined;
  const { id: artifactId, name, mimeType } = artifact;
  const params = { artifactId, name, mimeType, ...target };
  return () => router.push({ pathname: "/image", params });
}

async function share({ artifact, uri }: OpenArtifact) {
  try {
    await shareLocalFile(uri, artifact.mimeType, artifact.name);
  } catch (failure) {
    alertFailure(t("Could not share this artifact"), failure);
  }
}

/** Deleting names the file that was opened: its versions go together. */
function useHeader(open: OpenArtifact | undefined, id: string, versionCount: number) {
  const { locale } = useI18n();
  const navigation = useNavigation();
  const { destructive, foreground } = useMobileTokens();
  useLayoutEffect(() => {
    const buttons = open && (
      <View style={styles.buttons}>
        <HeaderButton
          label={t("Share")}
          android="share-social-outline"
          color={foreground}
          onPress={() => void share(open)}
        />
        <HeaderButton
          label={t("Delete")}
          android="trash-outline"
          color={destructive}
          onPress={() =>
            confirmArtifactRemoval({ id, name: open.artifact.name, versionCount }, () => {
              if (navigation.isFocused()) goBack();
            })
          }
        />
      </View>
    );
    navigation.setOptions({ title: open?.artifact.name ?? "", headerRight: () => buttons });
  }, [navigation, open, id, versionCount, destructive, foreground, locale]);
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  centred: { flex: 1, alignItems: "center", justifyContent: "center", padding: 32 },
  buttons: { flexDirection: "row", gap: 22 },
});
