/** What one space sets for itself instead of using the account's settings. */
import { router } from "expo-router";
import { ApprovalModeRow, ApprovalRulesRow } from "@/capabilities/approvals/ApprovalRows";
import { useApprovalSettings } from "@/capabilities/approvals/useApprovalSettings";
import { InferencePolicyGroup } from "@/capabilities/models/InferencePolicyGroup";
import type { SettingsTarget } from "@/capabilities/settingsTarget";
import { useSettingsTarget } from "@/capabilities/useSettingsTarget";
import { rpcQuery, seldomChanged } from "@/client/cache/queryCache";
import { useAction } from "@/client/screen/useAction";
import { useLoaded } from "@/client/screen/useLoaded";
import { useVisit } from "@/client/screen/useVisit";
import { useModelSettingsVisible } from "@/client/server/hostedService";
import type { ProcedureReply } from "@/contract/procedures/types";
import { useI18n } from "@/i18n/useI18n";
import { NativeSwitch } from "@/ui/controls/NativeSwitch";
import { LateRows, SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { LateGroups } from "@/ui/layout/LateGroups";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { ReturnTo } from "@/ui/navigation/ReturnTo";
import { confirm } from "@/ui/sheets/confirm";

type SpaceSetting = ProcedureReply<"spaceSettings/overrides">[number];
type SpaceTarget = Extract<SettingsTarget, { scope: "space" }>;

const SCREENS = {
  models: "/models",
  voice: "/voice",
  confirmations: "/approvals",
  credentials: "/vault",
} as const;

export function SpaceSettings() {
  const { target } = useSettingsTarget();
  if (target.scope !== "space") return <ReturnTo href="/" />;
  return (
    <SettingsPage>
      <OwnSettings target={target} />
    </SettingsPage>
  );
}

function OwnSettings({ target }: { target: SpaceTarget }) {
  const { t } = useI18n();
  const { spaceId } = target;
  // The account says whether there are models and voices to choose.
  useLoaded({ ...rpcQuery("me"), ...seldomChanged });
  const showsModels = useModelSettingsVisible();
  const { busy, actionError, overrides, customize, ...loaded } = useOverrides(target);
  const hasOwnApprovals = overrides?.includes("confirmations") ?? false;
  const approvals = useApprovalSettings(target, hasOwnApprovals);
  const open = (setting: SpaceSetting) =>
    router.push({ pathname: SCREENS[setting], params: { spaceId } });

  const row = (setting: SpaceSetting, title: string) => {
    const isOwn = overrides?.includes(setting) ?? false;
    const opens = isOwn && setting !== "confirmations";
    const isSaving = setting === "confirmations" && approvals.pending;
    return (
      <SettingsRow
        title={title}
        chevron={opens ? "right" : undefined}
        onPress={opens ? () => open(setting) : undefined}
        control={
          <NativeSwitch
            accessibilityLabel={t("Customize {setting}", { setting: title })}
            value={isOwn}
            disabled={!overrides || busy || isSaving}
            onValueChange={(enabled) => void customize(setting, enabled, open)}
          />
        }
      />
    );
  };
  return (
    <>
      <SettingsGroup label={t("Customize")} accessibilityLabel={t("Customize")}>
        <LateRows>
          {showsModels && row("models", t("Models"))}
          {showsModels && row("voice", t("Voice"))}
        </LateRows>
        {row("confirmations", t("Approvals"))}
        {row("credentials", t("Vault"))}
      </SettingsGroup>
      <PageError onRetry={() => void loaded.reload()}>{loaded.error}</PageError>
      <PageError>{actionError}</PageError>
      <LateGroups>{showsModels && <InferencePolicyGroup target={target} />}</LateGroups>
      {hasOwnApprovals && (
        <SettingsGroup>
          <ApprovalModeRow approvals={approvals} disabled={busy} />
          {approvals.ruleCount > 0 && (
            <ApprovalRulesRow
              count={approvals.ruleCount}
              disabled={busy}
              onPress={() => open("confirmations")}
            />
          )}
        </SettingsGroup>
      )}
    </>
  );
}

function useOverrides(target: SpaceTarget) {
  const { t } = useI18n();
  const { rpc } = useSettingsTarget();
  const { busy, error: actionError, run } = useAction();
  const visit = useVisit();
  const loaded = useLoaded(rpcQuery("spaceSettings/overrides", undefined, target.spaceId));
  const { data: overrides, save } = loaded;

  /** The values themselves are set on the setting's own screen, which opens once it has any. */
  const customize = async (
    setting: SpaceSetting,
    enabled: boolean,
    open: (setting: SpaceSetting) => void,
  ) => {
    const change = () =>
      run(async () => {
        const isHere = visit();
        await save(
          (held) => [...held.filter((each) => each !== setting), ...(enabled ? [setting] : [])],
          () => rpc("spaceSettings/setOverride", { setting, enabled }),
        );
        if (enabled && setting !== "confirmations" && isHere()) open(setting);
      }, t("Could not save that preference"));
    if (enabled || setting !== "credentials") return change();
    // What is kept in the space's own vault goes with it.
    confirm({ title: t("Delete this Space's credentials?"), action: t("Delete") }, change);
  };
  return { ...loaded, overrides, busy, actionError, customize };
}
