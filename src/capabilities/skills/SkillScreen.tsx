/** One skill as its text: a new one, one of the user's own, or one that can only be copied. */
import { useLocalSearchParams, useNavigation } from "expo-router";
import { useLayoutEffect, useState } from "react";
import { StyleSheet, TextInput } from "react-native";
import { save as saveAnswer } from "@/client/cache/answers";
import { rpcQuery } from "@/client/cache/queryCache";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import { useLoaded } from "@/client/screen/useLoaded";
import { useVisit } from "@/client/screen/useVisit";
import type { AgentSkill, AgentSkillCatalogEntry } from "@/contract/bots/agentSkills";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { trailingHeaderOptions } from "@/ui/header/headerOptions";
import { LoadState } from "@/ui/layout/LoadState";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useLeaveQuestion } from "@/ui/navigation/useLeaveQuestion";
import { confirm } from "@/ui/sheets/confirm";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { renamedSkill, SKILL_COPY_SUFFIXES } from "./skillCopy";
import { useCreateSkill } from "./useCreateSkill";

const NEW_SKILL_TEMPLATE = `---
name: my-skill
description: What this skill does and when the agent should use it.
---

Steps the agent should follow.
`;

const LONGEST_SKILL = 100_000;

export function SkillScreen() {
  const { id } = useLocalSearchParams<{ id?: string }>();
  return <SettingsPage>{id ? <StoredSkill skillId={id} /> : <SkillEditor />}</SettingsPage>;
}

function StoredSkill({ skillId }: { skillId: string }) {
  const { t } = useI18n();
  const loaded = useLoaded(rpcQuery("agentSkills/get", { skillId }), t("Could not load skill"));
  const skill = loaded.isFresh ? loaded.data : undefined;
  return (
    <>
      <LoadState {...loaded} data={skill} />
      {skill && <SkillEditor key={skill.id} skill={skill} />}
    </>
  );
}

/** Without a skill it writes a new one. */
function SkillEditor({ skill }: { skill?: AgentSkill }) {
  const { t } = useI18n();
  const { foreground } = useMobileTokens();
  const [text, setText] = useState(skill?.content ?? NEW_SKILL_TEMPLATE);
  /** As it was sent: the service may keep a text in a form of its own. */
  const [saved, setSaved] = useState(skill?.content ?? "");
  const { busy, error, run } = useAction();
  const create = useCreateSkill();
  const isReadOnly = skill?.readOnly ?? false;
  const isChanged = text.trim() !== "" && text !== saved;
  // While it is being saved, too: that may fail.
  const leave = useLeaveQuestion(isChanged && text !== NEW_SKILL_TEMPLATE);
  const visit = useVisit();
  const leaveAfter = async (change: () => Promise<unknown>) => {
    const isHere = visit();
    await change();
    if (isHere()) leave();
  };

  const save = async () => {
    // The service would only say that something is wrong.
    if (text.length > LONGEST_SKILL) {
      throw new Error(t("Skill content must be at most 100000 characters."));
    }
    if (!skill) return leaveAfter(() => create(text));
    await rpc("agentSkills/update", { skillId: skill.id, content: text });
    setSaved(text);
  };
  useSkillHeader(
    skill?.name ?? t("New skill"),
    isReadOnly ? undefined : () => void run(save, t("Could not save skill")),
    isChanged && !busy,
  );
  return (
    <>
      <TextInput
        multiline
        accessibilityLabel="SKILL.md"
        value={text}
        onChangeText={setText}
        editable={!isReadOnly && !busy}
        autoCapitalize="none"
        autoCorrect={false}
        spellCheck={false}
        textAlignVertical="top"
        style={[styles.editor, { color: foreground, backgroundColor: native.groupedCell }]}
      />
      <PageError>{error}</PageError>
      {skill?.source === "builtin" && (
        <NativeActionButton
          label={t("Duplicate")}
          prominence="secondary"
          fill={false}
          disabled={busy}
          onPress={() =>
            void run(() => leaveAfter(() => duplicate(skill, create)), t("Could not save skill"))
          }
        />
      )}
      {skill && !isReadOnly && (
        <SettingsGroup>
          <SettingsRow
            destructive
            title={t("Delete")}
            disabled={busy}
            dimmed={busy}
            onPress={() =>
              confirm(
                { title: t("Delete {name}?", { name: skill.name }), action: t("Delete") },
                () => run(() => leaveAfter(() => remove(skill)), t("Could not delete skill")),
              )
            }
          />
        </SettingsGroup>
      )}
    </>
  );
}

/** The list to which the user returns is without it at once. */
const remove = ({ id: skillId }: AgentSkill) =>
  saveAnswer<AgentSkillCatalogEntry[]>(
    rpcQuery("agentSkills/list"),
    (held) => held.filter(({ id }) => id !== skillId),
    () => rpc("agentSkills/remove", { skillId }),
  );

/** Copies the skill under the first name that is free. */
async function duplicate({ name, content }: AgentSkill, create: ReturnType<typeof useCreateSkill>) {
  for (const suffix of SKILL_COPY_SUFFIXES) {
    try {
      return await create(renamedSkill(content, name + suffix));
    } catch (failure) {
      if ((failure as { code?: unknown }).code !== "CONFLICT") throw failure;
    }
  }
  throw new Error(t("Could not save skill"));
}

function useSkillHeader(title: string, save: (() => void) | undefined, canSave: boolean) {
  const { t } = useI18n();
  const navigation = useNavigation();
  useLayoutEffect(() => {
    const button = save && trailingHeaderOptions(t("Save"), save, !canSave);
    navigation.setOptions({ title, ...button });
  });
}

const styles = StyleSheet.create({
  editor: {
    minHeight: 320,
    borderRadius: 16,
    padding: 16,
    fontFamily: "monospace",
    fontSize: 14,
    lineHeight: 21,
  },
});
