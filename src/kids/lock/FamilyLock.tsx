/**
 * Stands before the account after a child has had the device. The app may have ended meanwhile, and
 * with it the child's session, so nobody knows who is looking.
 */
import { router } from "expo-router";
import { type ReactNode, useEffect, useEffectEvent, useState } from "react";
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { openApp } from "@/account/signIn/useSignIn";
import { accountQuery } from "@/client/cache/queryCache";
import { useIsOpen } from "@/client/screen/useIsOpen";
import { useLoaded } from "@/client/screen/useLoaded";
import { useStore } from "@/client/screen/useStore";
import { familyLock } from "@/client/session/familyLock";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { Mascot } from "@/ui/brand/Mascot";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { column } from "@/ui/layout/column";
import { LoadingIndicator } from "@/ui/layout/LoadState";
import { hasIncomingShare } from "@/ui/navigation/incomingShare";
import { useBackButton } from "@/ui/navigation/useBackButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { ChildPage } from "../ChildPage";
import { openAccount } from "../childMode";
import { checkFamilyPin, findFamilyPin, isParentHere, type PinAnswer, pinText } from "../familyPin";
import { PinEntry } from "../PinEntry";
import { NewPin } from "../parent/NewPinForm";
import { LeaveAccount } from "./LeaveAccount";

const copy = kidsCopy.lock;
const RETRY_MS = 5_000;

export function FamilyLock() {
  const isNewSession = useStore(familyLock) === "newSession";
  const { data: pin } = useLoaded({
    ...accountQuery("kids/summary/pin", findFamilyPin),
    refetchInterval: (held) => (held === "offline" || held === "failed") && RETRY_MS,
  });
  const [hasForgotten, setForgotten] = useState(false);
  useBackButton(hasForgotten, () => setForgotten(false));
  const [isProven, setProven] = useState(false);
  const enter = async () => {
    setProven(true);
    if (isNewSession) {
      const isParent = await isParentHere().catch(() => false);
      return openApp(() => openAccount(isParent));
    }
    openAccount();
    if (hasIncomingShare()) router.push("/share");
  };
  // Whoever has signed in to an account without a PIN has done what opens it.
  const isOpen = isNewSession && pin === "none";
  const enterNow = useEffectEvent(enter);
  useEffect(() => {
    if (isOpen) void enterNow();
  }, [isOpen]);
  if (isProven || isOpen || (isNewSession && !pin)) return <Page />;
  if (pin === "none") {
    return (
      <Page title={copy.noPinTitle} body={copy.noPin}>
        <LeaveAccount isMain label={copy.signInAgain} />
      </Page>
    );
  }
  if (hasForgotten) {
    return (
      <Page title={kidsCopy.switch.forgot}>
        <NewPin isLocked onDone={() => setForgotten(false)} />
        <View>
          <LeaveAccount label={copy.signOut} />
          <Quiet label={copy.back} onPress={() => setForgotten(false)} />
        </View>
      </Page>
    );
  }
  return (
    <Page title={kidsCopy.switch.enterPin} body={copy.body}>
      <Pin trouble={pin === "set" ? undefined : pin} onRight={() => void enter()} />
      <Quiet label={kidsCopy.switch.forgot} onPress={() => setForgotten(true)} />
    </Page>
  );
}

/** `trouble` says why no PIN can be checked now. */
function Pin({ trouble, onRight }: { trouble: PinAnswer | undefined; onRight: () => void }) {
  const [error, setError] = useState<string>();
  const isOpen = useIsOpen();
  const check = async (pin: string) => {
    const answer = await checkFamilyPin(pin);
    if (answer === "right" && isOpen()) onRight();
    else setError(pinText(answer));
  };
  return (
    <PinEntry
      error={error ?? (trouble && pinText(trouble))}
      onComplete={(pin) => void check(pin)}
    />
  );
}

interface PageProps {
  /** Absent as long as nobody knows what to ask for. */
  title?: string;
  body?: string;
  children?: ReactNode;
}

function Page({ title, body, children }: PageProps) {
  const { foreground, mutedForeground } = useMobileTokens();
  const { bottom } = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  return (
    <ChildPage>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.page, { paddingBottom: bottom + 24 }]}
      >
        {height > 700 && <Mascot pose="night" size={120} />}
        {title ? (
          <Text accessibilityRole="header" style={[styles.title, { color: foreground }]}>
            {title}
          </Text>
        ) : (
          <LoadingIndicator label={kidsCopy.states.loading} />
        )}
        {body && (
          <Text style={[typeScale.secondary, styles.text, { color: mutedForeground }]}>{body}</Text>
        )}
        {children}
      </ScrollView>
    </ChildPage>
  );
}

const Quiet = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <NativeActionButton
    label={label}
    prominence="plain"
    fill={false}
    style={styles.quiet}
    onPress={onPress}
  />
);

const styles = StyleSheet.create({
  page: {
    flexGrow: 1,
    ...column,
    maxWidth: 480,
    alignItems: "center",
    justifyContent: "center",
    gap: 16,
    paddingHorizontal: 24,
  },
  title: { fontSize: 24, lineHeight: 31, fontWeight: "600", textAlign: "center" },
  text: { textAlign: "center" },
  quiet: { alignSelf: "center" },
});
