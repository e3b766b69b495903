/** The models of one role in their order: the first one works, the others step in when it fails. */
import { useEffect } from "react";
import { StyleSheet, Text } from "react-native";
import { modelRoleChoiceKey } from "@/contract/models/choices";
import { MAX_MODEL_BACKUPS } from "@/contract/models/limits";
import type { ModelCredential } from "@/contract/models/records";
import type { ModelRoleView } from "@/contract/models/roles";
import { useI18n } from "@/i18n/useI18n";
import { announce } from "@/platform/announce";
import { roleActionPatch, roleModelLabel, roleProviderName } from "@/shared/models/roleRows";
import { roleList } from "@/shared/models/roleSettings";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { PageError } from "@/ui/layout/PageMessages";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { RoleModelRow } from "./RoleModelRow";
import type { RoleChanges } from "./useRoleChanges";

interface Props {
  changes: RoleChanges;
  onManage: (connection: ModelCredential) => void;
}

export function ModelRoleSettings({ changes, onManage }: Props) {
  const { t } = useI18n();
  const { title, store, state, models, save, open } = changes;
  const { settings, error } = state;
  useEffect(() => {
    if (error) announce(error);
  }, [error]);

  const disabled = state.busy || state.stale;
  const rows = (settings: ModelRoleView) => {
    const list = roleList(settings);
    const offset = settings.primary ? 0 : 1;
    const place = (at: number) => list.length + offset > 1 && <Place number={at + 1} />;
    const usual = settings.deploymentPrimary;
    return [
      !settings.primary && (
        <SettingsRow
          key="empty"
          title={usual ? roleModelLabel(models, usual) : t("Choose a model")}
          detail={usual ? roleProviderName(models, usual) : undefined}
          leading={place(0)}
          chevron="right"
          disabled={disabled}
          onPress={() => open("empty", settings)}
        />
      ),
      ...list.map((choice, at) => (
        <RoleModelRow
          key={modelRoleChoiceKey(choice)}
          models={models}
          choice={choice}
          isPrimary={choice === settings.primary}
          isFirst={at === 0}
          isLast={at === list.length - 1}
          leading={place(at + offset)}
          disabled={disabled}
          onPress={() => open(choice, settings)}
          onManage={onManage}
          onAction={(action) => {
            if (!disabled) void save((current) => roleActionPatch(current, choice, action));
          }}
        />
      )),
      settings.backups.length < MAX_MODEL_BACKUPS && (
        <SettingsRow
          key="add"
          tinted
          title={t("Add fallback")}
          disabled={disabled}
          onPress={() => open("add", settings)}
        />
      ),
    ];
  };
  return (
    <>
      {settings && (
        <GentleHeight growsAtOnce>
          <SettingsGroup label={title} accessibilityLabel={title}>
            {rows(settings)}
          </SettingsGroup>
        </GentleHeight>
      )}
      <PageError onRetry={() => void store.load()}>{error ?? undefined}</PageError>
    </>
  );
}

/** Says in which order the models step in. A screen reader hears the rows in this order anyway. */
function Place({ number }: { number: number }) {
  const { mutedForeground } = useMobileTokens();
  return (
    <Text
      aria-hidden
      importantForAccessibility="no"
      style={[typeScale.secondary, styles.place, { color: mutedForeground }]}
    >
      {number}
    </Text>
  );
}

const styles = StyleSheet.create({ place: { minWidth: 16, textAlign: "center" } });
