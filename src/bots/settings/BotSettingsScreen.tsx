/** Changes a bot: its name and colour, what it should do, and what other bots know of it. */
import { router, useLocalSearchParams } from "expo-router";
import { useEffect, useRef, useState } from "react";
import { type ScrollView, StyleSheet, View } from "react-native";
import type { Bot } from "@/contract/bots/bots";
import { BOT_NAME_MAX_LENGTH } from "@/contract/bots/botValues";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { BotDot } from "@/ui/bots/BotDot";
import { SettingsGroup, SettingsRow, SettingsSwitch } from "@/ui/controls/SettingsGroup";
import { LateGroups } from "@/ui/layout/LateGroups";
import { LoadState } from "@/ui/layout/LoadState";
import { PageButton, PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { AdvancedSettings } from "./AdvancedSettings";
import { BotContextCards } from "./BotContextCards";
import { ColorChoice } from "./ColorChoice";
import { ProfileEditDialog } from "./ProfileEditDialog";
import { useBot } from "./useBot";
import { type BotContext, useBotContext } from "./useBotContext";
import { useBotForm, useEdited } from "./useBotForm";

type Params = Partial<Record<"botId" | "focus" | "model", string>>;

export function BotSettingsScreen() {
  const { botId = "" } = useLocalSearchParams<Params>();
  useI18n();
  const { bot, ...loaded } = useBot(botId);
  const context = useBotContext(botId);
  const page = useRef<ScrollView>(null);
  /** From the first touch on, the page stays where the user has it. */
  const isTouched = useRef(false);
  return (
    <SettingsPage
      ref={page}
      keyboardDismissMode="on-drag"
      onTouchStart={() => {
        isTouched.current = true;
      }}
    >
      {bot && (
        <BotForm
          key={bot.id}
          loaded={bot}
          context={context}
          scrollTo={(y) => isTouched.current || page.current?.scrollTo({ y, animated: true })}
        />
      )}
      {botId !== "" && <LoadState {...loaded} data={bot} />}
    </SettingsPage>
  );
}

interface FormProps {
  loaded: Bot;
  context: BotContext;
  scrollTo: (y: number) => void;
}

function BotForm({ loaded, context, scrollTo }: FormProps) {
  const form = useBotForm(loaded);
  const { edit, name, notifies, hasChanges, saving, error, save } = form;
  const color = useEdited(form, "color");
  const advanced = useAdvanced(form.model.selectModel, scrollTo);
  return (
    <>
      <View style={styles.identity}>
        <BotDot color={color} identity={loaded.id} size={14} />
        <ProfileEditDialog
          value={name.value}
          label={t("Name")}
          editLabel={t("Edit name")}
          maxLength={BOT_NAME_MAX_LENGTH}
          onCommit={(typed) => {
            form.setError(undefined);
            if (typed) name.update(typed);
          }}
        />
      </View>
      <ColorChoice value={color} onChange={(chosen) => edit({ color: chosen })} />
      <SettingsGroup label={t("Notifications")}>
        <SettingsSwitch
          label={t("When it finishes or needs input")}
          value={notifies.value}
          onChange={notifies.update}
        />
      </SettingsGroup>
      <LateGroups>
        <BotContextCards context={context} />
      </LateGroups>
      <SettingsGroup>
        <SettingsRow
          title={t("Advanced")}
          chevron={advanced.isOpen ? "down" : "right"}
          aria-expanded={advanced.isOpen}
          onPress={advanced.toggle}
        />
      </SettingsGroup>
      {advanced.isOpen && (
        <View
          style={styles.advanced}
          onLayout={({ nativeEvent }) => advanced.show(nativeEvent.layout.y)}
        >
          <AdvancedSettings {...form} />
        </View>
      )}
      <PageError>{error}</PageError>
      {hasChanges && (
        <PageButton
          label={saving ? t("Saving…") : t("Save")}
          disabled={saving || name.value.trim() === ""}
          onPress={() => void save()}
        />
      )}
    </>
  );
}

/**
 * The fold of advanced settings. It opens by itself, and comes into view, for whoever wants another
 * model: `focus` says so, and `model` brings what was picked on the screen of models, once.
 */
function useAdvanced(select: (model: string) => void, scrollTo: (y: number) => void) {
  const { focus, model } = useLocalSearchParams<Params>();
  const isMeant = focus === "model" || model !== undefined;
  const [isOpen, setOpen] = useState(isMeant);
  const [comesIntoView] = useState(isMeant);
  const latest = useRef(select);
  latest.current = select;
  useEffect(() => {
    if (focus === "model") setOpen(true);
  }, [focus]);
  useEffect(() => {
    if (model === undefined) return;
    router.setParams({ model: undefined });
    setOpen(true);
    latest.current(model);
  }, [model]);
  return {
    isOpen,
    toggle: () => setOpen(!isOpen),
    /** Called again whenever what stands above the fold has arrived. */
    show(y: number) {
      if (comesIntoView) scrollTo(y);
    },
  };
}

const styles = StyleSheet.create({
  identity: { alignItems: "center" },
  advanced: { gap: 24 },
});
