/** What a child sees first: a greeting, a few ways to begin, and a field to ask anything. */
import { type ReactNode, useRef, useState } from "react";
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { visibilityForBand } from "@/contract/kids/kidsValues";
import type { ChildProfile } from "@/contract/kids/profiles";
import { pickers } from "@/platform/pickers";
import { isCallForHelp } from "@/shared/kids/callForHelp";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { Mascot } from "@/ui/brand/Mascot";
import { ErrorText } from "@/ui/controls/ErrorText";
import { useLargerText } from "@/ui/controls/textScaling";
import { column } from "@/ui/layout/column";
import { useLowWindow } from "@/ui/layout/useLowWindow";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { useChildMode } from "../childMode";
import { kidsApi } from "../kidsApi";
import { useHideWhenAway } from "../useHideWhenAway";
import { AskField } from "./AskField";
import type { ChildLook } from "./childLook";
import { HomeEntries } from "./HomeEntries";
import { HomeworkPhotoCard } from "./TutorCards";

const copy = kidsCopy.child;

/** What the chat opens with. */
export interface Opening {
  /** Sent at once. */
  first?: string;
  /** Typed, and left to the child. */
  draft?: string;
}

interface HomeProps {
  profile: ChildProfile;
  look: ChildLook;
  /** Takes the place of the ways to begin once the session is over. */
  over: ReactNode;
  onChat: (opening: Opening) => void;
}

/** Buttons and fields need this room before the mascot does. */
const ROOM_FOR_THE_REST = 480;
const SMALLEST_MASCOT = 60;

export function ChildHome({ profile, look, over, onChat }: HomeProps) {
  const { foreground, mutedForeground } = useMobileTokens();
  const { bottom } = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  // The ways to begin need all the room there.
  const isLow = useLowWindow();
  const room = (height - ROOM_FOR_THE_REST) / (useLargerText() ? 4 : 2);
  const [text, setText] = useState("");
  useHideWhenAway(isCallForHelp(text), () => setText(""));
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
        {look.kind !== "teen" && room >= SMALLEST_MASCOT && (
          <Mascot
            pose={look.kind === "playful" ? "idle" : "decision"}
            size={Math.min(look.kind === "playful" ? 218 : 161, room)}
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
        {over || (
          <HomeEntries
            look={look}
            isLow={isLow}
            onChat={() => onChat({ draft: text })}
            onHomework={homework.isAllowed ? () => void homework.take() : undefined}
          />
        )}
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
            if (text.trim()) onChat({ first: text.trim() });
          }}
        />
      </View>
    </>
  );
}

interface Homework {
  uri: string;
  /** Why the tutor can't use the photo. */
  note?: string;
}

const LONGEST_EDGE = 1600;

function useHomework(onTaken: () => void) {
  const mode = useChildMode();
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
    // Another photo may have taken the place of this one meanwhile.
    setPhoto((held) => (held?.uri === taken && note ? { uri: taken, note } : held));
    setTimeout(onTaken, 100);
  };
  return {
    photo,
    take,
    // A parent may have switched photos off since. Then the service says so.
    isAllowed: mode?.features?.homeworkPhoto ?? true,
  };
}

async function pickPhoto(): Promise<string | undefined> {
  const camera = await pickers.takePhoto().catch(() => "denied" as const);
  const photo = camera === "denied" ? (await pickers.photos(1))[0] : camera;
  if (!photo) return undefined;
  const edge = photo.width > photo.height ? { width: LONGEST_EDGE } : { height: LONGEST_EDGE };
  return pickers.resizePhoto(photo.uri, { edge, format: "jpeg", quality: 0.7 });
}

const styles = StyleSheet.create({
  content: {
    flexGrow: 1,
    ...column,
    alignItems: "center",
    justifyContent: "center",
    gap: 14,
    padding: 20,
  },
  middle: { textAlign: "center" },
  notice: { fontSize: 13, lineHeight: 18, textAlign: "center", maxWidth: 420 },
  composer: { ...column, flexDirection: "row", paddingHorizontal: 16, paddingTop: 8 },
});
