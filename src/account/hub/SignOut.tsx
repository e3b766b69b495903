import { StyleSheet, View } from "react-native";
import { signOut } from "@/client/auth/account";
import { useAction } from "@/client/useAction";
import type { OneAtATime } from "@/client/useOneAtATime";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { replaceWithSignIn } from "../signIn/signInRoute";

export function SignOut({ turn }: { turn: OneAtATime }) {
  const { t } = useI18n();
  const { busy, error, run } = useAction(turn);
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
        disabled={busy}
        onPress={() => void run(handleSignOut, t("Could not sign out"))}
      />
      <ErrorText align="center">{error}</ErrorText>
    </View>
  );
}

const styles = StyleSheet.create({ section: { gap: 8 } });
