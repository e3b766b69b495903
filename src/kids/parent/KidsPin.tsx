/** Opens a child's session on the parent's device. Whoever forgot the PIN makes a new one. */
import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useVisit } from "@/client/screen/useVisit";
import type { ChildProfile } from "@/contract/kids/profiles";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { enterChildMode } from "../childMode";
import { pinRefusal, pinText } from "../familyPin";
import { childMe, kidsApi } from "../kidsApi";
import { PinEntry } from "../PinEntry";
import { useKidsSummary } from "../useKidsSummary";
import { KidsLoadState } from "./KidsLoadState";

const copy = kidsCopy.forgot;

export function KidsPin() {
  const { id } = useLocalSearchParams<{ id?: string }>();
  const { summary, failed, reload } = useKidsSummary();
  const profile = summary?.profiles.find((each) => each.id === id);
  const [hasForgotten, setForgotten] = useState(false);
  return (
    <SettingsPage>
      {!profile && <KidsLoadState failed={failed || summary !== undefined} reload={reload} />}
      {profile && hasForgotten && <NewPinForm onDone={() => setForgotten(false)} />}
      {profile && !hasForgotten && (
        <EnterPin profile={profile} onForgotten={() => setForgotten(true)} />
      )}
    </SettingsPage>
  );
}

interface EnterProps {
  profile: ChildProfile;
  onForgotten: () => void;
}

function EnterPin({ profile, onForgotten }: EnterProps) {
  const [error, setError] = useState<string>();
  const visit = useVisit();
  const open = async (pin: string) => {
    const isHere = visit();
    try {
      const session = await kidsApi.session.start({ profileId: profile.id, pin });
      // The PIN was right, whether or not this can be read now.
      const me = await childMe(session.token).catch(() => undefined);
      const features = me?.features;
      await enterChildMode({ session, profile, features, isPaired: false }, isHere);
    } catch (failure) {
      setError(pinText(pinRefusal(failure)));
    }
  };
  return (
    <View style={styles.column}>
      <Title>{kidsCopy.switch.enterPin}</Title>
      <PinEntry error={error} onComplete={(pin) => void open(pin)} />
      <NativeActionButton
        label={kidsCopy.switch.forgot}
        prominence="plain"
        fill={false}
        style={styles.middle}
        onPress={onForgotten}
      />
    </View>
  );
}

function NewPinForm({ onDone }: { onDone: () => void }) {
  const { mutedForeground } = useMobileTokens();
  const [password, setPassword] = useState("");
  const [error, setError] = useState<string>();
  const reset = async (pin: string) => {
    try {
      const { ok } = await kidsApi.pin.reset({ password, pin });
      if (ok) onDone();
      else setError(copy.wrongPassword);
    } catch (failure) {
      const answer = pinRefusal(failure);
      setError(answer === "wrong" ? copy.wrongPassword : pinText(answer));
    }
  };
  return (
    <View style={styles.column}>
      <Title>{copy.title}</Title>
      <Text style={[styles.text, { color: mutedForeground }]}>{copy.body}</Text>
      <View style={styles.wide}>
        <SettingsGroup label={copy.password}>
          <SettingsInputRow
            accessibilityLabel={copy.password}
            secureTextEntry
            autoCapitalize="none"
            autoComplete="current-password"
            textContentType="password"
            value={password}
            onChangeText={setPassword}
          />
        </SettingsGroup>
      </View>
      <Text style={[styles.text, { color: mutedForeground }]}>{copy.newPin}</Text>
      {password !== "" && (
        <PinEntry autoFocus={false} error={error} onComplete={(pin) => void reset(pin)} />
      )}
    </View>
  );
}

function Title({ children }: { children: string }) {
  const { foreground } = useMobileTokens();
  return (
    <Text accessibilityRole="header" style={[styles.title, { color: foreground }]}>
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: "center", gap: 16, paddingTop: 32 },
  wide: { alignSelf: "stretch" },
  middle: { alignSelf: "center" },
  title: { fontSize: 22, lineHeight: 28, fontWeight: "600", textAlign: "center" },
  text: { fontSize: 15, lineHeight: 21, textAlign: "center" },
});
