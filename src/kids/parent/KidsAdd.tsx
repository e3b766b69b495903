/** A new child: who it is, what the parent agrees to, and the family PIN if there is none yet. */
import { type ReactNode, useState } from "react";
import { Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { useAction } from "@/client/screen/useAction";
import { useFindNew, useMakeOnce } from "@/client/screen/useMakeOnce";
import { useVisit } from "@/client/screen/useVisit";
import {
  CHILD_AVATAR_IDS,
  CHILD_NAME_MAX,
  type ChildAvatarId,
  KIDS_CONSENT_VERSION,
} from "@/contract/kids/kidsValues";
import type { ChildProfile } from "@/contract/kids/profiles";
import { BOT_AVATAR_COLORS } from "@/shared/bots/personaColors";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsInputRow, SettingsSwitch } from "@/ui/controls/SettingsGroup";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useLeaveQuestion } from "@/ui/navigation/useLeaveQuestion";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { KidsAvatar } from "../KidsAvatar";
import { kidsApi } from "../kidsApi";
import { PinEntry } from "../PinEntry";
import { useKidsSummary } from "../useKidsSummary";
import { KidsLoadState } from "./KidsLoadState";
import { birthYears, isNewPinReady, type NewPin, typedPin } from "./newChild";

const copy = kidsCopy.add;
const FIRST_CHOICE = 3;

export function KidsAdd() {
  const { summary, failed, reload } = useKidsSummary();
  return (
    <SettingsPage>
      {summary ? (
        <Form needsPin={!summary.pinSet} profiles={summary.profiles} />
      ) : (
        <KidsLoadState failed={failed} reload={reload} />
      )}
    </SettingsPage>
  );
}

interface FormProps {
  needsPin: boolean;
  profiles: readonly ChildProfile[];
}

function Form({ needsPin, profiles }: FormProps) {
  const years = birthYears(new Date().getFullYear());
  const [name, setName] = useState("");
  const [birthYear, setBirthYear] = useState(years[FIRST_CHOICE] ?? 0);
  const [avatarId, setAvatarId] = useState<ChildAvatarId>(CHILD_AVATAR_IDS[0]);
  const [colorKey, setColorKey] = useState(BOT_AVATAR_COLORS[FIRST_CHOICE] ?? "");
  const [deepseekDirect, setDirect] = useState(false);
  const [isAdult, setAdult] = useState(false);
  const [pin, setPin] = useState<NewPin>({});
  const { busy, error, run } = useAction();
  const makeOnce = useMakeOnce();
  const findNew = useFindNew<ChildProfile>(profiles);
  const visit = useVisit();
  const leave = useLeaveQuestion(name.trim() !== "" && !busy);
  const isReady = name.trim() !== "" && isAdult && (!needsPin || isNewPinReady(pin));

  const create = async () => {
    const isHere = visit();
    const child = {
      name: name.trim(),
      birthYear,
      avatarId,
      colorKey,
      guardianConsent: { version: KIDS_CONSENT_VERSION, attestedAdult: true, deepseekDirect },
      ...(needsPin && { pin: pin.last }),
    } as const;
    const find = findNew(child.name, async () => (await kidsApi.summary()).profiles);
    await makeOnce("kids/profile/create", child, find).catch(() => {
      throw new Error(kidsCopy.states.error);
    });
    if (isHere()) leave();
  };
  return (
    <>
      <SettingsGroup label={copy.name}>
        <SettingsInputRow
          accessibilityLabel={copy.name}
          autoCapitalize="words"
          maxLength={CHILD_NAME_MAX}
          value={name}
          onChangeText={setName}
        />
      </SettingsGroup>
      <SettingsGroup label={copy.birthYear}>
        <YearChips years={years} chosen={birthYear} onChoose={setBirthYear} />
      </SettingsGroup>
      <SettingsGroup label={copy.avatar}>
        <View style={styles.grid}>
          {CHILD_AVATAR_IDS.map((id) => (
            <Choice key={id} label={id} isChosen={id === avatarId} onPress={() => setAvatarId(id)}>
              <KidsAvatar profile={{ id: "preview", avatarId: id, colorKey }} size={44} />
            </Choice>
          ))}
        </View>
      </SettingsGroup>
      <SettingsGroup label={copy.color}>
        <View style={styles.grid}>
          {BOT_AVATAR_COLORS.map((hex, at) => (
            <Choice
              key={hex}
              label={`${copy.color} ${at + 1}`}
              isChosen={hex === colorKey}
              onPress={() => setColorKey(hex)}
            >
              <View style={[styles.swatch, { backgroundColor: hex }]} />
            </Choice>
          ))}
        </View>
      </SettingsGroup>
      <SettingsGroup label={copy.consentTitle} footer={copy.consentBody}>
        <SettingsSwitch
          label={copy.deepseek}
          detail={copy.deepseekHelp}
          value={deepseekDirect}
          onChange={setDirect}
        />
      </SettingsGroup>
      {needsPin && (
        <SettingsGroup label={copy.pinTitle} footer={copy.pinBody}>
          <PinEntry
            autoFocus={false}
            error={pinHint(pin)}
            onComplete={(digits) => setPin((held) => typedPin(held, digits))}
          />
        </SettingsGroup>
      )}
      <SettingsGroup>
        <SettingsSwitch label={copy.attest} value={isAdult} onChange={setAdult} />
      </SettingsGroup>
      <ErrorText>{error}</ErrorText>
      <NativeActionButton
        label={copy.create}
        disabled={!isReady}
        busy={busy}
        onPress={() => void run(create)}
      />
    </>
  );
}

function pinHint(pin: NewPin): string | undefined {
  if (pin.last === undefined || isNewPinReady(pin)) return undefined;
  return pin.before === undefined ? copy.pinAgain : copy.pinMismatch;
}

interface YearsProps {
  years: readonly number[];
  chosen: number;
  onChoose: (year: number) => void;
}

function YearChips({ years, chosen, onChoose }: YearsProps) {
  const { primary, primaryForeground, foreground, border } = useMobileTokens();
  return (
    <ScrollView
      horizontal
      keyboardShouldPersistTaps="handled"
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.years}
    >
      {years.map((year) => {
        const isChosen = year === chosen;
        return (
          <Pressable
            key={year}
            accessibilityRole="radio"
            aria-checked={isChosen}
            onPress={() => onChoose(year)}
            style={[
              styles.year,
              { borderColor: isChosen ? primary : border },
              isChosen && { backgroundColor: primary },
            ]}
          >
            <Text style={[styles.yearText, { color: isChosen ? primaryForeground : foreground }]}>
              {year}
            </Text>
          </Pressable>
        );
      })}
    </ScrollView>
  );
}

interface ChoiceProps {
  label: string;
  isChosen: boolean;
  onPress: () => void;
  children: ReactNode;
}

function Choice({ label, isChosen, onPress, children }: ChoiceProps) {
  const { foreground } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={label}
      aria-checked={isChosen}
      onPress={onPress}
      style={[styles.choice, { borderColor: isChosen ? foreground : "transparent" }]}
    >
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  years: { gap: 8, padding: 12 },
  year: {
    minHeight: 44,
    minWidth: 64,
    paddingHorizontal: 10,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: 22,
  },
  yearText: { fontSize: 16, fontVariant: ["tabular-nums"] },
  grid: { flexDirection: "row", flexWrap: "wrap", justifyContent: "center", gap: 8, padding: 12 },
  choice: { borderWidth: 3, borderRadius: 32, padding: 3 },
  swatch: { width: 40, height: 40, borderRadius: 20, borderWidth: 1, borderColor: "#00000022" },
});
