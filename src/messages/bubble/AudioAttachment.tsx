/** A small player for an attached sound. */
import { useEffect, useRef, useState } from "react";
import { ActivityIndicator, type ColorValue, Pressable, Text } from "react-native";
import { audioArtifactUri } from "@/client/files/artifactCache";
import type { ThreadTarget } from "@/client/thread/threadTarget";
import { useI18n } from "@/i18n/useI18n";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useMobileTokens } from "@/ui/theme/useTheme";
import type { MessageActionProps } from "../row/messageActions";
import { useRowInUse } from "../row/rowsInUse";
import {
  createAttachmentAudioPlayer,
  INITIAL_ATTACHMENT_AUDIO_STATE,
} from "./attachmentAudioPlayer";
import { shareArtifact } from "./openArtifact";
import { PlayMark, SoundCard, soundButton } from "./SoundCard";

export interface AudioAttachmentProps {
  messageId: string;
  target: ThreadTarget;
  artifactId: string;
  name: string;
  mimeType: string;
  labelColor?: ColorValue | undefined;
  actionProps?: MessageActionProps | undefined;
}

export function AudioAttachment(props: AudioAttachmentProps) {
  const { target, artifactId, name, mimeType, labelColor, actionProps } = props;
  const { t } = useI18n();
  const { foreground, destructive } = useMobileTokens();
  const color = labelColor ?? foreground;
  const { state, toggle } = usePlayer(props);
  useRowInUse(props.messageId, state.playing);
  const { onLongPress, ...accessibility } = actionProps ?? {};
  return (
    <SoundCard
      name={name}
      color={color}
      heard={state.currentTime}
      length={state.duration}
      accessibility={accessibility}
      play={
        state.loading ? (
          <ActivityIndicator color={color} style={soundButton} />
        ) : (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={state.playing ? t("Pause") : t("Play")}
            hitSlop={2}
            onPress={toggle}
          >
            <PlayMark color={color} isPlaying={state.playing} />
          </Pressable>
        )
      }
      share={
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t("Share {name}", { name })}
          hitSlop={12}
          onPress={() =>
            shareArtifact({ target, artifactId, name, mimeType }, t("Could not share file"))
          }
        >
          <NativeSymbol android="share-outline" size={20} color={color} />
        </Pressable>
      }
    >
      {state.error && (
        <Text
          accessibilityRole="alert"
          accessibilityLiveRegion="assertive"
          style={{ color: labelColor ?? destructive, fontSize: 13 }}
        >
          {t("Could not play that clip.")}
        </Text>
      )}
    </SoundCard>
  );
}

function usePlayer({ target, artifactId, mimeType }: AudioAttachmentProps) {
  const [state, setState] = useState(INITIAL_ATTACHMENT_AUDIO_STATE);
  const player = useRef<ReturnType<typeof createAttachmentAudioPlayer>>(undefined);
  const targetKey = JSON.stringify(target);
  useEffect(() => {
    const loadUri = () => audioArtifactUri(JSON.parse(targetKey), artifactId, mimeType);
    const own = createAttachmentAudioPlayer(loadUri, setState);
    player.current = own;
    setState(INITIAL_ATTACHMENT_AUDIO_STATE);
    return own.dispose;
  }, [targetKey, artifactId, mimeType]);
  return { state, toggle: () => void player.current?.toggle() };
}
