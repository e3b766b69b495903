/** What a child sees first: a greeting, a few ways to begin, and a field to ask anything. */
import { useRef, useState } from "react";
import { Pressable, ScrollView, StyleSheet, Text, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useLoaded } from "@/client/useLoaded";
import { visibilityForBand } from "@/contract/kids/kidsValues";
import type { ChildProfile } from "@/contract/kids/profiles";
import { pickers } from "@/platform/pickers";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { Mascot } from "@/ui/brand/Mascot";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeSymbol, type SymbolProps } from "@/ui/controls/NativeSymbol";
import { androidRipple, useMobileTokens } from "@/ui/theme/useTheme";
import { kidsApi } from "../kidsApi";
import { AskField } from "./AskField";
import type { ChildLook } from "./childLook";
import { HomeworkPhotoCard } from "./TutorCards";

const copy = kidsCopy.child;

interface HomeProps {
  profile: ChildProfile;
  look: ChildLook;
  onChat: (first?: string) => void;
}

/** A short screen needs the room for what can be pressed. */
const MASCOT_SHARE = 0.26;

export function ChildHome({ profile, look, onChat }: HomeProps) {
  const { foreground, mutedForeground } = useMobileTokens();
  const { bottom } = useSafeAreaInsets();
  const { height } = useWindowDimensions();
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
        {look.kind !== "teen" && (
          <Mascot
            pose={look.kind === "playful" ? "idle" : "decision"}
            size={Math.min(look.kind === "playful" ? 218 : 161, height * MASCOT_SHARE)}
          />
        )}
        <Text
          accessibilityRole="header"
          style={[look.greeting, styles.middle, { color: foreground }]}
        >
          {copy.greeting[profile.ageBand]}
        </Text>
        <Text style={[styles.notice, { color: mutedForeground }]}>
          {`${copy.aiNotice} ${isFull ? copy.noticeFull : copy.noticeSummary}`}
        </Text>
        <Entries
          look={look}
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
          look={look}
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
  look: ChildLook;
  onChat: () => void;
  /** Absent while photos of homework aren't allowed. */
  onHomework: (() => void) | undefined;
}

type Entry = [label: string, icon: SymbolProps["android"], onPress: () => void];

function Entries({ look, onChat, onHomework }: EntriesProps) {
  const photo: Entry[] = onHomework ? [[copy.homework, "camera", onHomework]] : [];
  switch (look.kind) {
    case "playful": {
      const entries: Entry[] = [
        [copy.learn, "book", onChat],
        ...photo,
        [copy.chat, "chatbubble", onChat],
      ];
      return (
        <View style={styles.large}>
          {entries.map((entry) => (
            <LargeEntry key={entry[0]} entry={entry} look={look} />
          ))}
        </View>
      );
    }
    case "middle": {
      const entries: Entry[] = [
        [copy.study, "book", onChat],
        ...photo,
        [copy.story, "sparkles", onChat],
      ];
      return (
        <View style={styles.chips}>
          {entries.map((entry) => (
            <Chip key={entry[0]} entry={entry} look={look} />
          ))}
        </View>
      );
    }
    case "teen":
      return null;
  }
}

interface EntryProps {
  entry: Entry;
  look: ChildLook;
}

function LargeEntry({ entry: [label, icon, onPress], look }: EntryProps) {
  const { foreground, border, popover } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      android_ripple={androidRipple()}
      onPress={onPress}
      style={[styles.largeEntry, { backgroundColor: popover, borderColor: border }]}
    >
      <View style={[styles.tile, { backgroundColor: look.color, borderColor: border }]}>
        <NativeSymbol android={icon} size={28} color={look.onColor} />
      </View>
      <Text style={[styles.largeText, { color: foreground }]}>{label}</Text>
    </Pressable>
  );
}

function Chip({ entry: [label, icon, onPress], look }: EntryProps) {
  const { foreground, border, popover } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      android_ripple={androidRipple()}
      onPress={onPress}
      style={[styles.chip, { backgroundColor: popover, borderColor: border }]}
    >
      <View style={[styles.dot, { backgroundColor: look.color }]}>
        <NativeSymbol android={icon} size={16} color={look.onColor} />
      </View>
      <Text style={[styles.chipText, { color: foreground }]}>{label}</Text>
    </Pressable>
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
  large: { alignSelf: "stretch", gap: 12, marginTop: 8 },
  largeEntry: {
    minHeight: 80,
    flexDirection: "row",
    alignItems: "center",
    gap: 16,
    borderWidth: 1,
    borderRadius: 26,
    padding: 12,
    overflow: "hidden",
  },
  largeText: { flex: 1, fontSize: 20, fontWeight: "600" },
  tile: {
    width: 54,
    height: 54,
    borderWidth: 1,
    borderRadius: 17,
    alignItems: "center",
    justifyContent: "center",
  },
  chips: {
    flexDirection: "row",
    flexWrap: "wrap",
    justifyContent: "center",
    gap: 10,
    marginTop: 8,
  },
  chip: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    borderWidth: 1,
    borderRadius: 24,
    paddingLeft: 8,
    paddingRight: 18,
    paddingVertical: 8,
    overflow: "hidden",
  },
  chipText: { flexShrink: 1, fontSize: 16, fontWeight: "600" },
  dot: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: "center",
    justifyContent: "center",
  },
  composer: {
    width: "100%",
    maxWidth: 640,
    alignSelf: "center",
    flexDirection: "row",
    paddingHorizontal: 16,
    paddingTop: 8,
  },
});
