/** Opens a child's session on the parent's device. Whoever forgot the PIN makes a new one. */
import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useVisit } from "@/client/screen/useVisit";
import type { ChildProfile } from "@/contract/kids/profiles";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { enterChildMode } from "../childMode";
import { pinRefusal, pinText } from "../familyPin";
import { childMe, kidsApi } from "../kidsApi";
import { PinEntry } from "../PinEntry";
import { useKidsSummary } from "../useKidsSummary";
import { KidsLoadState } from "./KidsLoadState";
import { NewPinForm, PinTitle } from "./NewPinForm";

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
      // The PIN was right, whether or not the child's settings can be read now.
      const me = await childMe(session.token).catch(() => undefined);
      const features = me?.features;
      await enterChildMode({ session, profile, features, isPaired: false }, isHere);
    } catch (failure) {
      setError(pinText(pinRefusal(failure)));
    }
  };
  return (
    <View style={styles.column}>
      <PinTitle>{kidsCopy.switch.enterPin}</PinTitle>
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

const styles = StyleSheet.create({
  column: { alignItems: "center", gap: 16, paddingTop: 32 },
  middle: { alignSelf: "center" },
});
