import { StyleSheet, View } from "react-native";
import { replaceWithSignIn } from "@/account/signIn/signInRoute";
import { signOut } from "@/client/auth/account";
import { useAction } from "@/client/screen/useAction";
import { setChildSessionActive } from "@/client/session/childSession";
import { openFamilyLock } from "@/client/session/familyLock";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";

interface SignOutProps {
  label: string;
  isMain?: boolean;
}

export function LeaveAccount({ label, isMain = false }: SignOutProps) {
  const { busy, error, run } = useAction();
  const leave = async () => {
    await signOut();
    openFamilyLock(false);
    setChildSessionActive(false);
    replaceWithSignIn();
  };
  return (
    <View style={styles.leave}>
      <NativeActionButton
        label={label}
        prominence={isMain ? "primary" : "plain"}
        fill={isMain}
        busy={busy}
        style={!isMain && styles.centred}
        onPress={() => void run(leave, kidsCopy.states.error)}
      />
      <ErrorText align="center">{error}</ErrorText>
    </View>
  );
}

const styles = StyleSheet.create({
  leave: { alignSelf: "stretch", gap: 8 },
  centred: { alignSelf: "center" },
});
