import { StyleSheet, View } from "react-native";
import { signOut } from "@/client/auth/account";
import { useNamedAction } from "@/client/screen/useNamedAction";
import type { OneAtATime } from "@/client/screen/useOneAtATime";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { replaceWithSignIn } from "../signIn/signInRoute";

export function SignOut({ turn }: { turn: OneAtATime }) {
  const { t } = useI18n();
  const { busy, error, run } = useNamedAction(turn);
  const handleSignOut = async () => {
    await signOut();
    replaceWithSignIn();
  };
  return (
    <View style={styles.section}>
      <NativeActionButton
        fill
        label={t("Sign out")}
        prominence="secondary"
        disabled={turn.busy}
        busy={busy !== undefined}
        onPress={() => void run("sign out", handleSignOut, t("Could not sign out"))}
      />
      <ErrorText align="center">{error}</ErrorText>
    </View>
  );
}

const styles = StyleSheet.create({ section: { gap: 8 } });
