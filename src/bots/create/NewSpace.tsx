import { router, useNavigation } from "expo-router";
import { useLayoutEffect, useState } from "react";
import { useKnownChats } from "@/client/chats/inboxSnapshot";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import { useFindNew, useMakeOnce } from "@/client/screen/useMakeOnce";
import { useVisit } from "@/client/screen/useVisit";
import { selectSpace } from "@/client/server/spaceSelection";
import type { Space } from "@/contract/bots/spaces";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { cancelHeaderOptions, useHeaderTextSize } from "@/ui/header/headerOptions";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useLeaveQuestion } from "@/ui/navigation/useLeaveQuestion";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";

/** Makes a space, and goes there. */
export function NewSpace() {
  const { t } = useI18n();
  const navigation = useNavigation();
  const [typed, setTyped] = useState("");
  const { busy, error, run } = useAction();
  const visit = useVisit();
  const makeOnce = useMakeOnce();
  const findNew = useFindNew<Space>(useKnownChats());
  const fontSize = useHeaderTextSize(typeScale.cardTitle.fontSize);
  useLayoutEffect(() => {
    navigation.setOptions({
      ...cancelHeaderOptions(t("Cancel"), () => router.back()),
      headerTitleStyle: { fontSize, fontWeight: fontWeight.semibold },
    });
  }, [navigation, t, fontSize]);

  const name = typed.trim();
  // Once it is being made, nothing gets lost.
  useLeaveQuestion(name !== "" && !busy);
  const create = async () => {
    if (!name) return;
    const isHere = visit();
    await run(async () => {
      const find = findNew(name, async () => (await rpc("spaces/list")).spaces);
      const { id } = await makeOnce("spaces/create", { name }, find);
      // Whoever has cancelled meanwhile finds the space among the others.
      if (!isHere()) return;
      if (!(await selectSpace(id))) {
        dialogs.alert(t("Space created"), t("It could not be opened. Try again from the sidebar."));
      }
      if (navigation.isFocused()) router.dismissTo("/");
    }, t("Could not create space"));
  };
  return (
    <SettingsPage>
      <SettingsGroup label={t("Name")}>
        <SettingsInputRow
          autoFocus
          accessibilityLabel={t("Name")}
          placeholder={t("Customer support")}
          maxLength={60}
          returnKeyType="done"
          value={typed}
          onChangeText={setTyped}
          onSubmitEditing={() => void create()}
        />
      </SettingsGroup>
      <NativeActionButton
        label={busy ? t("Creating…") : t("Create space")}
        prominence="primary"
        disabled={!name || busy}
        onPress={() => void create()}
      />
      <ErrorText flush>{error}</ErrorText>
    </SettingsPage>
  );
}
