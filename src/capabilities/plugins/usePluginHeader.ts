/** The one thing to do with a plugin: get its main part, or take it away. */
import { router } from "expo-router";
import { useVisit } from "@/client/screen/useVisit";
import { useI18n } from "@/i18n/useI18n";
import { catalogItemKey } from "@/shared/apps/appCatalog";
import type { Prominence } from "@/ui/controls/NativeActionButton";
import { confirm } from "@/ui/sheets/confirm";
import { reachesOtherSpaces } from "./availabilityChoices";
import { useOwnSpaces } from "./useOwnSpaces";
import type { OpenPlugin } from "./usePlugin";

export interface HeaderAction {
  label: string;
  prominence: Prominence;
  disabled: boolean;
  onPress: () => void;
}

export function usePluginHeader(plugin: OpenPlugin): HeaderAction {
  const { t } = useI18n();
  const askRemoval = useRemovalQuestion(plugin);
  const { isManaged, isSkillsMode, isReady, mainPart, name, app, busy } = plugin;
  const isRunning = busy === "header";
  if (isManaged && plugin.isAppConnected && app) {
    return {
      label: t("Added"),
      prominence: "secondary",
      disabled: busy !== undefined,
      onPress: () =>
        router.navigate({ pathname: "/integrations", params: { app: catalogItemKey(app) } }),
    };
  }
  if (isManaged) {
    return {
      label: isRunning ? t("Connecting…") : t("Connect"),
      prominence: "primary",
      disabled: busy !== undefined || !app,
      onPress: plugin.connectApp,
    };
  }
  const disabled = busy !== undefined || !isReady;
  if (plugin.parts.includes(mainPart)) {
    const remove = () => plugin.remove("header", mainPart, t("Could not remove plugin"));
    return {
      label: isRunning ? t("Removing…") : t("Remove"),
      prominence: "destructive",
      disabled,
      onPress: () => askRemoval(t("Remove {name}?", { name }), remove),
    };
  }
  const add = isSkillsMode ? t("Add") : t("Connect");
  const adding = isSkillsMode ? t("Adding…") : t("Connecting…");
  return {
    label: isRunning ? adding : add,
    prominence: "primary",
    disabled,
    onPress: () => void plugin.add("header", mainPart, t("Could not install plugin")),
  };
}

/** Says so when the removal reaches further than the space in which it is made. */
export function useRemovalQuestion({ install }: Pick<OpenPlugin, "install">) {
  const { t } = useI18n();
  const visit = useVisit();
  const spaces = useOwnSpaces().length;
  return (question: string, remove: () => unknown) => {
    const isHere = visit();
    const title = reachesOtherSpaces(install?.availability, spaces)
      ? t("Remove from every space?")
      : question;
    confirm({ title, action: t("Remove") }, () => isHere() && remove());
  };
}
