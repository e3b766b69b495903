/** For a computer that hangs, or whose software is old. */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import type { ComputerStatus } from "@/contract/bots/computer";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { MenuView } from "@/ui/controls/MenuView";
import type { MenuAction } from "@/ui/controls/menuActions";
import { GlassIconButton } from "@/ui/header/GlassIconButton";
import { confirm } from "@/ui/sheets/confirm";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { computerUpdates } from "./computerUpdates";

/**
 * Shared by the button and the box around it, so the line keeps its width while there is no
 * computer and thus no menu.
 */
const MENU_SIZE = 48;

/**
 * These ids serve both as menu item ids and as the action names sent on, so they must match in
 * both places.
 */
type ActionId = "stop" | "recover" | "reset" | "update";

interface Props {
  botId: string;
  computer: ComputerStatus | null;
  /** Finishes when the screen shows the computer as it is now. */
  onChanged: () => Promise<unknown>;
  /** The line at whose end the menu stands. */
  children: ReactNode;
}

/**
 * Puts a menu at the end of the given line. A chosen item goes through `choose`, which may ask
 * first, then through `carryOut`, whose failure text appears below the line.
 */
export function ComputerMaintenanceActions({ botId, computer, onChanged, children }: Props) {
  useI18n();
  const { foreground } = useMobileTokens();
  const { busy, error, run } = useAction();
  // Blocks the menu while an action from here runs, while `busyBotName` is set, or while the
  // computer boots.
  const disabled = busy || Boolean(computer?.busyBotName) || computer?.state === "booting";

  const carryOut = (id: ActionId) =>
    void run(
      async () => {
        // Stop and reset are single requests. Recover and update go through the app's shared
        // `computerUpdates` list, which keeps track of them.
        if (id === "stop" || id === "reset") await rpc(`computer/${id}`, { botId });
        else await computerUpdates.start(botId, id);
        // Awaited inside the action, so that it does not end before the screen shows the new
        // state. A rejection here reaches `run` just like one from the request.
        await onChanged();
      },
      id === "stop" ? t("Could not stop computer") : t("Could not update computer"),
    );
  // The id arrives from the menu as a plain string, and one that matches no action does nothing.
  // Stop and update start at once, while recover and reset ask first because unsaved work may be
  // lost.
  const choose = (id: string) => {
    if (disabled) return;
    if (id === "stop" || id === "update") carryOut(id);
    if (id === "recover" || id === "reset") confirm(questionOf(id), () => carryOut(id));
  };
  return (
    <View style={styles.maintenance}>
      <View style={styles.line}>
        <View style={styles.content}>{children}</View>
        <View style={styles.menu}>
          {computer && (
            <MenuView
              actions={actionsFor(computer, disabled)}
              onPressAction={({ nativeEvent }) => choose(nativeEvent.event)}
            >
              <GlassIconButton
                accessibilityLabel={t("More computer actions")}
                android="ellipsis-horizontal"
                iconSize={20}
                size={MENU_SIZE}
                color={foreground}
                onPress={() => {}}
              />
            </MenuView>
          )}
        </View>
      </View>
      <ErrorText>{error}</ErrorText>
    </View>
  );
}

/**
 * The texts are looked up at each call, so the question appears in the language in use at that
 * moment.
 */
const questionOf = (id: "recover" | "reset") =>
  id === "recover"
    ? {
        title: t("Recover computer?"),
        message: t("Recovery restores the last saved workspace. Unsaved work may be lost."),
        action: t("Recover computer"),
      }
    : {
        title: t("Reset computer?"),
        message: t("Restore the last saved workspace. Unsaved work on the computer is lost."),
        action: t("Reset"),
      };

/** An action that needs a word of explanation stands under it. */
function actionsFor({ state, canUpdate }: ComputerStatus, disabled: boolean): MenuAction[] {
  // `disabled` comes from the enclosing call and so applies to all items alike.
  const item = (id: ActionId, title: string, destructive = false): MenuAction => ({
    id,
    title,
    attributes: { destructive, disabled },
  });
  // The explanation is the title of an inline group with a single action in it. The group has no
  // id of its own, so only the inner item can be chosen.
  const explained = (title: string, action: MenuAction): MenuAction => ({
    title,
    displayInline: true,
    subactions: [action],
  });
  // Recover and reset are offered in every state. A running computer that can be updated gets all
  // four actions, and a stopped one without an update gets just these two.
  return [
    ...(state === "running" ? [item("stop", t("Stop computer"))] : []),
    explained(
      t("Recreate a computer that is not working."),
      item("recover", t("Recover computer")),
    ),
    explained(t("Restore the last saved workspace."), item("reset", t("Reset computer"), true)),
    ...(canUpdate
      ? [
          explained(
            t("Save the workspace and install current software."),
            item("update", t("Update computer")),
          ),
        ]
      : []),
  ];
}

/**
 * The line aligns its children at the bottom, so the menu sits level with the lower edge of taller
 * content.
 */
const styles = StyleSheet.create({
  maintenance: { gap: 8 },
  line: { flexDirection: "row", alignItems: "flex-end", gap: 4 },
  content: { flex: 1 },
  menu: { width: MENU_SIZE, height: MENU_SIZE },
});
