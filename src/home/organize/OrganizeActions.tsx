import { useState } from "react";
import { Pressable, ScrollView, StyleSheet, Text, TextInput, View } from "react-native";
import { errorText } from "@/client/errors/errorText";
import type { BotSection } from "@/contract/bots/groups";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { Checkmark, NativeSymbol, type SymbolProps } from "@/ui/controls/NativeSymbol";
import { androidRipple, native, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { confirmDeleteSection } from "./confirmDeleteSection";
import type { SectionDraft } from "./organizing";

const LONGEST_SECTION_NAME = 60;

export interface ChatPatch {
  pinned?: boolean;
  notifyOnFinish?: boolean;
  sectionId?: string | null;
}

export interface OrganizeProps {
  /** A bot or a group. Groups have no notifications of their own. */
  bot: { name: string; pinned: boolean; notifyOnFinish?: boolean; sectionId: string | null };
  sections: readonly BotSection[];
  draft: SectionDraft;
  onClose: () => void;
  onUpdate: (patch: ChatPatch) => Promise<unknown>;
  /** Archives also a chat that can't be opened any more. */
  onArchive: () => void;
  onCreateSection: (name: string) => Promise<unknown>;
  onRenameSection: (sectionId: string, name: string) => Promise<unknown>;
  onDeleteSection: (sectionId: string) => Promise<unknown>;
}

type Save = (change: () => Promise<unknown>, failureText?: string) => Promise<void>;

export function OrganizeActions(props: OrganizeProps) {
  const { bot, onClose, onUpdate, onArchive } = props;
  const { pinned, notifyOnFinish } = bot;
  const { t } = useI18n();
  const { foreground } = useMobileTokens();
  const { busy, error, save, clearError } = useSave(onClose);
  return (
    <View style={styles.content}>
      <Text
        accessibilityRole="header"
        numberOfLines={1}
        style={[typeScale.headline, styles.title, { color: foreground }]}
      >
        {bot.name}
      </Text>
      <Action
        label={pinned ? t("Unpin") : t("Pin")}
        icon={pinned ? "pin-outline" : "pin"}
        disabled={busy}
        onPress={() => save(() => onUpdate({ pinned: !pinned }))}
      />
      {notifyOnFinish !== undefined && (
        <Action
          label={notifyOnFinish ? t("Silence notifications") : t("Resume notifications")}
          icon={notifyOnFinish ? "notifications-off-outline" : "notifications-outline"}
          disabled={busy}
          onPress={() => save(() => onUpdate({ notifyOnFinish: !notifyOnFinish }))}
        />
      )}
      <Action
        label={t("Archive")}
        icon="archive-outline"
        disabled={busy}
        onPress={() => {
          onClose();
          onArchive();
        }}
      />
      <MoveTo {...props} busy={busy} save={save} />
      <SectionEditor {...props} busy={busy} save={save} clearError={clearError} />
      <ErrorText flush>{error}</ErrorText>
      <NativeActionButton
        label={t("Cancel")}
        prominence="secondary"
        fill
        style={styles.cancel}
        onPress={onClose}
      />
    </View>
  );
}

/** One change at a time, which closes the sheet or says why it failed. */
function useSave(onClose: () => void) {
  const { t } = useI18n();
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string>();
  const save: Save = async (change, failureText = t("Could not update chat")) => {
    if (busy) return;
    setBusy(true);
    setError(undefined);
    try {
      await change();
      onClose();
    } catch (failure) {
      setError(errorText(failure, failureText));
      setBusy(false);
    }
  };
  return { busy, error, save, clearError: () => setError(undefined) };
}

interface ActionProps {
  label: string;
  icon: SymbolProps["android"];
  disabled: boolean;
  destructive?: boolean;
  onPress: () => void;
}

function Action({ label, icon, disabled, destructive, onPress }: ActionProps) {
  const tokens = useMobileTokens();
  const color = destructive ? tokens.destructive : tokens.foreground;
  return (
    <Pressable
      accessibilityRole="button"
      disabled={disabled}
      onPress={onPress}
      android_ripple={androidRipple()}
      style={[styles.row, disabled && styles.dimmed]}
    >
      <NativeSymbol android={icon} size={20} color={color} />
      <Text style={[typeScale.body, { color }]}>{label}</Text>
    </Pressable>
  );
}

interface Saving {
  busy: boolean;
  save: Save;
}

function MoveTo({ bot, sections, onUpdate, busy, save }: OrganizeProps & Saving) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const places = [...sections, { id: null, name: t("Unassigned") }];
  return (
    <>
      <Text
        accessibilityRole="header"
        style={[typeScale.secondary, styles.heading, { color: mutedForeground }]}
      >
        {t("Move to")}
      </Text>
      <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={styles.sections}>
        {places.map(({ id, name }) => (
          <SectionOption
            key={id}
            label={name}
            selected={bot.sectionId === id}
            disabled={busy || bot.sectionId === id}
            onPress={() => save(() => onUpdate({ sectionId: id }))}
          />
        ))}
      </ScrollView>
    </>
  );
}

interface OptionProps {
  label: string;
  selected: boolean;
  disabled: boolean;
  onPress: () => void;
}

export function SectionOption({ label, selected, disabled, onPress }: OptionProps) {
  const { foreground, mutedForeground } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="radio"
      aria-checked={selected}
      disabled={disabled}
      onPress={onPress}
      android_ripple={androidRipple()}
      style={styles.row}
    >
      <NativeSymbol android="folder-outline" size={20} color={mutedForeground} />
      <Text numberOfLines={1} style={[typeScale.body, styles.option, { color: foreground }]}>
        {label}
      </Text>
      {selected && <Checkmark />}
    </Pressable>
  );
}

function SectionEditor(props: OrganizeProps & Saving & { clearError: () => void }) {
  const { bot, sections, draft, busy, save, clearError } = props;
  const { t } = useI18n();
  const [{ mode, name: typed }, setShown] = useState<SectionDraft>(draft);
  const write = (next: SectionDraft) => {
    Object.assign(draft, next);
    setShown(next);
  };
  const current = sections.find(({ id }) => id === bot.sectionId);
  const edit = (next: "create" | "rename", name: string) => {
    write({ mode: next, name });
    clearError();
  };
  if (mode === "idle") {
    return (
      <>
        <Action
          label={t("New section")}
          icon="folder-open-outline"
          disabled={busy}
          onPress={() => edit("create", "")}
        />
        {current && (
          <>
            <Action
              label={t("Rename section")}
              icon="pencil"
              disabled={busy}
              onPress={() => edit("rename", current.name)}
            />
            <Action
              label={t("Delete section")}
              icon="trash-outline"
              destructive
              disabled={busy}
              onPress={() =>
                confirmDeleteSection(current, () =>
                  save(() => props.onDeleteSection(current.id), t("Could not delete section")),
                )
              }
            />
          </>
        )}
      </>
    );
  }
  const renamed = mode === "rename" ? current : undefined;
  const name = typed.trim();
  return (
    <NameRow
      value={typed}
      onChange={(next) => write({ mode, name: next })}
      disabled={busy || name === "" || name === renamed?.name}
      label={mode === "rename" ? t("Save") : t("Create")}
      accessibilityLabel={mode === "rename" ? t("Save section name") : t("Create section")}
      onSubmit={() =>
        save(() =>
          renamed ? props.onRenameSection(renamed.id, name) : props.onCreateSection(name),
        )
      }
    />
  );
}

interface NameRowProps {
  value: string;
  onChange: (text: string) => void;
  disabled: boolean;
  label: string;
  accessibilityLabel: string;
  onSubmit: () => void;
}

function NameRow(props: NameRowProps) {
  const { value, onChange, disabled, label, accessibilityLabel, onSubmit } = props;
  const { t } = useI18n();
  const { foreground, mutedForeground } = useMobileTokens();
  return (
    <View style={styles.editor}>
      <TextInput
        autoFocus
        value={value}
        onChangeText={onChange}
        maxLength={LONGEST_SECTION_NAME}
        placeholder={t("Section name")}
        placeholderTextColor={mutedForeground}
        onSubmitEditing={() => !disabled && onSubmit()}
        style={[typeScale.body, styles.field, { color: foreground, backgroundColor: native.inset }]}
      />
      <NativeActionButton
        label={label}
        accessibilityLabel={accessibilityLabel}
        fill={false}
        disabled={disabled}
        onPress={onSubmit}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { flexShrink: 1, gap: 4 },
  title: { paddingHorizontal: 8, paddingBottom: 8 },
  heading: { paddingHorizontal: 8, paddingTop: 12 },
  row: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: 14,
    paddingHorizontal: 8,
    borderRadius: 12,
  },
  dimmed: { opacity: 0.5 },
  sections: { maxHeight: 230, flexGrow: 0 },
  option: { flex: 1 },
  // Well below what deletes.
  cancel: { marginTop: 8 },
  editor: { flexDirection: "row", alignItems: "center", gap: 8, marginVertical: 8 },
  field: { flex: 1, minWidth: 0, minHeight: 48, borderRadius: 14, paddingHorizontal: 14 },
});
