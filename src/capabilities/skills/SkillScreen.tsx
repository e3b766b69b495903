/** One skill as its text: a new one, one of the user's own, or one that can only be copied. */
import { useLocalSearchParams, useNavigation } from "expo-router";
import { useLayoutEffect, useState } from "react";
import { StyleSheet, TextInput } from "react-native";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/useAction";
import { useLoaded } from "@/client/useLoaded";
import { useVisit } from "@/client/useVisit";
import type { AgentSkill } from "@/contract/bots/agentSkills";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { trailingHeaderOptions } from "@/ui/header/headerOptions";
import { LoadState } from "@/ui/layout/LoadState";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { goBack } from "@/ui/navigation/goBack";
import { confirm } from "@/ui/sheets/confirm";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { renamedSkill, SKILL_COPY_SUFFIXES } from "./skillCopy";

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
  const loaded = useLoaded(() => rpc("agentSkills/get", { skillId }), t("Could not load skill"));
  const { data: skill, show } = loaded;
  return (
    <>
      <LoadState {...loaded} />
      {skill && <SkillEditor key={skill.id} skill={skill} onStored={show} />}
    </>
  );
}

interface EditorProps {
  /** Absent for a new one. */
  skill?: AgentSkill;
  onStored?: (skill: AgentSkill) => void;
}

function SkillEditor({ skill, onStored }: EditorProps) {
  const { t } = useI18n();
  const { foreground } = useMobileTokens();
  const [text, setText] = useState(skill?.content ?? NEW_SKILL_TEMPLATE);
  /** As it was sent: the service may keep a text in a form of its own. */
  const [saved, setSaved] = useState(skill?.content ?? "");
  const { busy, error, run, leaveAfter } = useSkillAction();
  const isReadOnly = skill?.readOnly ?? false;
  const canSave = !isReadOnly && !busy && text.trim() !== "" && text !== saved;

  const save = async () => {
    // The service would only say that something is wrong.
    if (text.length > LONGEST_SKILL) {
      throw new Error(t("Skill content must be at most 100000 characters."));
    }
    if (!skill) return leaveAfter(() => rpc("agentSkills/create", { content: text }));
    onStored?.(await rpc("agentSkills/update", { skillId: skill.id, content: text }));
    setSaved(text);
  };
  useSkillHeader(
    skill?.name ?? t("New skill"),
    isReadOnly ? undefined : () => void run(save, t("Could not save skill")),
    canSave,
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
            void run(() => leaveAfter(() => duplicate(skill)), t("Could not save skill"))
          }
        />
      )}
      {skill && !isReadOnly && (
        <NativeActionButton
          label={t("Delete")}
          prominence="destructive"
          fill={false}
          disabled={busy}
          onPress={() =>
            confirm({ title: t("Delete {name}?", { name: skill.name }), action: t("Delete") }, () =>
              run(
                () => leaveAfter(() => rpc("agentSkills/remove", { skillId: skill.id })),
                t("Could not delete skill"),
              ),
            )
          }
        />
      )}
    </>
  );
}

function useSkillAction() {
  const visit = useVisit();
  const leaveAfter = async (change: () => Promise<unknown>) => {
    const isHere = visit();
    await change();
    if (isHere()) goBack();
  };
  return { ...useAction(), leaveAfter };
}

/** Copies the skill under the first name that is free. */
async function duplicate({ name, content }: AgentSkill) {
  for (const suffix of SKILL_COPY_SUFFIXES) {
    try {
      return await rpc("agentSkills/create", { content: renamedSkill(content, name + suffix) });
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
