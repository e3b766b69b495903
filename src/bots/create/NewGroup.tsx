/** Makes a group chat in two steps: who is in it, and what it is called. */
import { router, useNavigation } from "expo-router";
import { useLayoutEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { rpcQuery } from "@/client/cache/queryCache";
import {
  addToSearchInbox,
  type InboxSpace,
  searchInboxSession,
  useKnownChats,
} from "@/client/chats/inboxSnapshot";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import { useLoaded } from "@/client/screen/useLoaded";
import { useFindNew, useMakeOnce } from "@/client/screen/useMakeOnce";
import { useVisit } from "@/client/screen/useVisit";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import type { Bot } from "@/contract/bots/bots";
import type { Group } from "@/contract/bots/groups";
import {
  defaultGroupName,
  GROUP_MEMBER_MAX,
  GROUP_MEMBER_MIN,
  GROUP_NAME_MAX_LENGTH,
} from "@/contract/bots/groupValues";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { BotAvatarStack } from "@/ui/bots/BotAvatarStack";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { GlassIconButton } from "@/ui/header/GlassIconButton";
import { leadingItemOptions } from "@/ui/header/headerOptions";
import { LoadState } from "@/ui/layout/LoadState";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { goBack } from "@/ui/navigation/goBack";
import { useBackButton } from "@/ui/navigation/useBackButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { BotChipPicker, pickRange } from "./BotChipPicker";

export function NewGroup() {
  const spaces = useKnownChats();
  const listed = useLoaded(rpcQuery("bots/list"));
  const bots = (listed.data ?? []).filter(({ archivedAt }) => !archivedAt);
  const [step, setStep] = useState<"bots" | "name">("bots");
  const [memberIds, setMemberIds] = useState<string[]>([]);
  const [name, setName] = useState("");
  const members = memberIds.flatMap((id) => bots.find((bot) => bot.id === id) ?? []);
  const creation = useCreation(spaces, members, name);
  const isValid = memberIds.length >= GROUP_MEMBER_MIN && memberIds.length <= GROUP_MEMBER_MAX;

  const pickAgain = () => {
    if (!creation.busy) setStep("bots");
  };
  useHeader(step, { isValid, pickAgain, goOn: () => setStep("name") });
  useBackButton(step === "name", pickAgain);
  return (
    <SettingsPage>
      {step === "bots" ? (
        <>
          <BotChipPicker
            bots={bots}
            note={pickNote(spaces)}
            selected={memberIds}
            onChange={setMemberIds}
          />
          {!listed.data && <LoadState {...listed} />}
        </>
      ) : (
        <NameStep members={members} name={name} onChange={setName} {...creation} />
      )}
    </SettingsPage>
  );
}

/** Only bots of the selected space can be picked, and that is seldom on the user's mind. */
function pickNote(spaces: readonly InboxSpace[]): string {
  const space = spaces.length > 1 && spaces.find(({ id }) => id === selectedSpaceId());
  return space ? `${space.name} · ${pickRange()}` : pickRange();
}

function useCreation(spaces: readonly InboxSpace[], members: readonly Bot[], typed: string) {
  const visit = useVisit();
  const { busy, error, run } = useAction();
  const makeOnce = useMakeOnce();
  const findNew = useFindNew<Group>(spaces.flatMap(({ groups }) => groups));
  const create = () =>
    run(async () => {
      const isHere = visit();
      const isSameSession = searchInboxSession();
      const name = typed.trim() || defaultGroupName(members.map((member) => member.name));
      const botIds = members.map(({ id }) => id);
      const find = findNew(name, () => rpc("groups/list"));
      const group = await makeOnce("groups/create", { name, botIds }, find);
      addToSearchInbox({ kind: "group", chat: group }, isSameSession);
      const params = { groupId: group.id, name: group.name };
      if (isHere()) router.replace({ pathname: "/group-thread", params });
    }, t("Could not create group"));
  return { busy, error, create };
}

interface HeaderActions {
  isValid: boolean;
  pickAgain: () => void;
  goOn: () => void;
}

function useHeader(step: "bots" | "name", { isValid, pickAgain, goOn }: HeaderActions) {
  const { t } = useI18n();
  const { foreground } = useMobileTokens();
  const navigation = useNavigation();
  useLayoutEffect(() => {
    const isFirst = step === "bots";
    navigation.setOptions({
      ...leadingItemOptions,
      headerBackVisible: false,
      headerLeft: () => (
        <View style={styles.leading}>
          <GlassIconButton
            accessibilityLabel={isFirst ? t("Close") : t("Back")}
            android={isFirst ? "close" : "arrow-back"}
            color={foreground}
            iconSize={24}
            onPress={isFirst ? goBack : pickAgain}
          />
        </View>
      ),
      headerRight: () =>
        isFirst && (
          <NativeActionButton
            label={t("Next")}
            prominence="primary"
            size="compact"
            disabled={!isValid}
            style={styles.next}
            onPress={goOn}
          />
        ),
    });
  });
}

interface NameProps {
  members: readonly Bot[];
  name: string;
  onChange: (name: string) => void;
  busy: boolean;
  error: string | undefined;
  create: () => Promise<void>;
}

function NameStep({ members, name, onChange, busy, error, create }: NameProps) {
  const { t } = useI18n();
  const isNamed = name.trim() !== "";
  const faces = members.map(({ id, color, avatarSet }) => ({ botId: id, color, avatarSet }));
  return (
    <View style={styles.naming}>
      <View style={styles.faces}>
        <BotAvatarStack members={faces} size={56} />
      </View>
      <SettingsGroup>
        <SettingsInputRow
          autoFocus
          accessibilityLabel={t("Name")}
          placeholder={t("Ex: Project Falcon")}
          maxLength={GROUP_NAME_MAX_LENGTH}
          autoCapitalize="words"
          autoComplete="off"
          autoCorrect={false}
          returnKeyType="done"
          editable={!busy}
          value={name}
          onChangeText={onChange}
          onSubmitEditing={() => void create()}
        />
      </SettingsGroup>
      <NativeActionButton
        label={busy ? t("Creating…") : isNamed ? t("Create") : t("Skip")}
        prominence={isNamed ? "primary" : "secondary"}
        fill
        disabled={busy}
        onPress={() => void create()}
      />
      <ErrorText flush>{error}</ErrorText>
    </View>
  );
}

const styles = StyleSheet.create({
  // The icon stands where other screens have theirs, and its button reaches beyond it.
  leading: { marginStart: -8, marginEnd: 4 },
  next: { alignSelf: "center", paddingHorizontal: 14 },
  naming: { gap: 16 },
  faces: { alignItems: "center", paddingVertical: 16 },
});
