import type { ReactNode } from "react";
import type { ModelCredential } from "@/contract/models/records";
import type { ModelRoleChoice } from "@/contract/models/roles";
import { useI18n } from "@/i18n/useI18n";
import { type RoleModels, roleRow, thinkingAction } from "@/shared/models/roleRows";
import type { MenuAction } from "@/ui/controls/menuActions";
import { RowMenu } from "@/ui/controls/RowMenu";
import { SettingsRow } from "@/ui/controls/SettingsGroup";
import { thinkingLevelLabel } from "../thinkingLevelLabel";

interface Props {
  models: RoleModels;
  choice: ModelRoleChoice;
  isPrimary: boolean;
  isFirst: boolean;
  isLast: boolean;
  leading: ReactNode;
  disabled: boolean;
  onPress: () => void;
  onManage: (connection: ModelCredential) => void;
  onAction: (action: string) => void;
}

export function RoleModelRow(props: Props) {
  const { models, choice, isPrimary, isFirst, isLast, disabled, onManage, onAction } = props;
  const { t } = useI18n();
  const { label, source, connection, thinkingLevel, thinkingLevels } = roleRow(
    models,
    choice,
    isPrimary,
  );
  const level = (name: string) => t("Thinking: {level}", { level: name });
  const thinkingActions = ["", ...thinkingLevels].map((each): MenuAction => {
    const title = each ? thinkingLevelLabel(each, t) : t("Default");
    const state = each === (thinkingLevel ?? "") ? "on" : "off";
    return { id: thinkingAction(each), title, fullTitle: level(title), state };
  });
  const actions: MenuAction[] = [
    ...(thinkingLevels.length > 0
      ? [{ id: "thinking", title: t("Thinking"), subactions: thinkingActions }]
      : []),
    ...(isFirst ? [] : [{ id: "moveUp", title: t("Move up") }]),
    ...(isLast ? [] : [{ id: "moveDown", title: t("Move down") }]),
    ...(connection ? [{ id: "manage", title: t("Manage {provider}", { provider: source }) }] : []),
    { id: "remove", title: t("Remove"), attributes: { destructive: true } },
  ];
  const thinking = thinkingLevel && level(thinkingLevelLabel(thinkingLevel, t));
  return (
    <RowMenu
      actions={actions}
      onAction={(action) =>
        action === "manage" && connection ? onManage(connection) : onAction(action)
      }
    >
      {(menu) => (
        <SettingsRow
          {...menu}
          title={label}
          detail={[source, thinking].filter(Boolean).join(", ")}
          leading={props.leading}
          chevron="right"
          disabled={disabled}
          onPress={props.onPress}
        />
      )}
    </RowMenu>
  );
}
