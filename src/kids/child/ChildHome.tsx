/** What a child sees first: a greeting, a few ways to begin, and a field to ask anything. */
import { useRef, useState } from "react";
import { Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useLoaded } from "@/client/useLoaded";
import { visibilityForBand } from "@/contract/kids/kidsValues";
import type { ChildProfile } from "@/contract/kids/profiles";
import { pickers } from "@/platform/pickers";
import { resolvePersonaColorDef } from "@/shared/bots/personaColors";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { Mascot } from "@/ui/brand/Mascot";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { NativeSymbol, type SymbolProps } from "@/ui/controls/NativeSymbol";
import { androidRipple, native, useMobileTokens } from "@/ui/theme/useTheme";
import { kidsApi } from "../kidsApi";
import { AskField } from "./AskField";
import { bandStyle } from "./bandStyle";
import { HomeworkPhotoCard } from "./TutorCards";

const copy = kidsCopy.child;

interface HomeProps {
  profile: ChildProfile;
  onChat: (first?: string) => void;
}

export function ChildHome({ profile, onChat }: HomeProps) {
  const { foreground, mutedForeground } = useMobileTokens();
  const { bottom } = useSafeAreaInsets();
  const { look, greeting } = bandStyle(profile.ageBand);
  const [text, setText] = useState("");
  const body = useRef<ScrollView>(null);
  const homework = useHomework(() => body.current?.scrollToEnd({ animated: true }));
  const isFull = visibilityForBand(profile.ageBand) === "full";
  return (
    <>
      <ScrollView
        ref={body}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
      >
        {look !== "teen" && (
          <Mascot
            pose={look === "playful" ? "idle" : "decision"}
            size={look === "playful" ? 200 : 150}
          />
        )}
        <Text accessibilityRole="header" style={[greeting, styles.middle, { color: foreground }]}>
          {copy.greeting[profile.ageBand]}
        </Text>
        <Text style={[styles.notice, { color: mutedForeground }]}>
          {`${copy.aiNotice} ${isFull ? copy.noticeFull : copy.noticeSummary}`}
        </Text>
        <Entries
          profile={profile}
          onChat={() => onChat()}
          onHomework={homework.isAllowed ? () => void homework.take() : undefined}
        />
        {homework.photo && (
          <HomeworkPhotoCard uri={homework.photo.uri} onRetake={() => void homework.take()} />
        )}
        <ErrorText>{homework.photo?.note}</ErrorText>
      </ScrollView>
      <View style={[styles.composer, { paddingBottom: bottom + 16 }]}>
        <AskField
          band={profile.ageBand}
          value={text}
          onChangeText={setText}
          onSubmitEditing={() => {
            if (text.trim()) onChat(text.trim());
          }}
        />
      </View>
    </>
  );
}

interface EntriesProps {
  profile: ChildProfile;
  onChat: () => void;
  /** Absent while photos of homework aren't allowed. */
  onHomework: (() => void) | undefined;
}

type Entry = [label: string, icon: SymbolProps["android"], onPress: () => void];

function Entries({ profile, onChat, onHomework }: EntriesProps) {
  const { foreground } = useMobileTokens();
  const { look } = bandStyle(profile.ageBand);
  const { hex, eyeColor } = resolvePersonaColorDef(profile.id, profile.colorKey);
  if (look === "teen") return null;
  const photo: Entry[] = onHomework ? [[copy.homework, "camera", onHomework]] : [];
  if (look === "middle") {
    const chips: Entry[] = [[copy.study, "book", onChat], ...photo, [copy.story, "create", onChat]];
    return (
      <View style={styles.chips}>
        {chips.map(([label, , onPress]) => (
          <NativeActionButton
            key={label}
            label={label}
            prominence="secondary"
            fill={false}
            onPress={onPress}
          />
        ))}
      </View>
    );
  }
  const buttons: Entry[] = [
    [copy.learn, "book", onChat],
    ...photo,
    [copy.chat, "chatbubble", onChat],
  ];
  return (
    <View style={styles.entries}>
      {buttons.map(([label, android, onPress]) => (
        <Pressable
          key={label}
          accessibilityRole="button"
          accessibilityLabel={label}
          android_ripple={androidRipple()}
          onPress={onPress}
          style={[styles.entry, { backgroundColor: native.groupedCell }]}
        >
          <View style={[styles.tile, { backgroundColor: hex }]}>
            <NativeSymbol android={android} size={28} color={eyeColor} />
          </View>
          <Text style={[styles.entryText, { color: foreground }]}>{label}</Text>
        </Pressable>
      ))}
    </View>
  );
}

interface Homework {
  uri: string;
  /** Why the tutor can't use it. */
  note?: string;
}

const LONGEST_EDGE = 1600;

/** The service says whether the parent allows photos. Until then there are none. */
function useHomework(onTaken: () => void) {
  const { data: me } = useLoaded(() => kidsApi.me());
  const [photo, setPhoto] = useState<Homework>();
  const take = async () => {
    const taken = await pickPhoto().catch(() => undefined);
    if (!taken) return;
    setPhoto({ uri: taken });
    setTimeout(onTaken, 100);
    const { status } = await kidsApi.homework
      .upload({ uri: taken })
      .catch(() => ({ status: "rejected_safety" as const }));
    const notes = {
      accepted: undefined,
      disabled: kidsCopy.tutor.homeworkOff,
      rejected_safety: kidsCopy.tutor.homeworkRejected,
    };
    const note = notes[status];
    // Another photo may have taken its place meanwhile.
    setPhoto((held) => (held?.uri === taken && note ? { uri: taken, note } : held));
    setTimeout(onTaken, 100);
  };
  return { photo, take, isAllowed: me?.features.homeworkPhoto ?? false };
}

async function pickPhoto(): Promise<string | undefined> {
  const camera = await pickers.takePhoto().catch(() => "denied" as const);
  const photo = camera === "denied" ? (await pickers.photos())[0] : camera;
  if (!photo) return undefined;
  const edge = photo.width > photo.height ? { width: LONGEST_EDGE } : { height: LONGEST_EDGE };
  return pickers.resizePhoto(photo.uri, { edge, format: "jpeg", quality: 0.7 });
}

const styles = StyleSheet.create({
  content: {
    flexGrow: 1,
    width: "100%",
    maxWidth: 640,
    alignSelf: "center",
    alignItems: "center",
    justifyContent: "center",
    gap: 14,
    padding: 20,
  },
  middle: { textAlign: "center" },
  notice: { fontSize: 13, lineHeight: 18, textAlign: "center", maxWidth: 420 },
  chips: { flexDirection: "row", flexWrap: "wrap", justifyContent: "center", gap: 8 },
  entries: { alignSelf: "stretch", gap: 12, marginTop: 8 },
  entry: {
    minHeight: 76,
    flexDirection: "row",
    alignItems: "center",
    gap: 16,
    borderRadius: 24,
    padding: 12,
    overflow: "hidden",
  },
  tile: {
    width: 52,
    height: 52,
    borderRadius: 16,
    alignItems: "center",
    justifyContent: "center",
  },
  entryText: { flex: 1, fontSize: 20, fontWeight: "600" },
  composer: {
    width: "100%",
    maxWidth: 640,
    alignSelf: "center",
    flexDirection: "row",
    paddingHorizontal: 16,
    paddingTop: 8,
  },
});
