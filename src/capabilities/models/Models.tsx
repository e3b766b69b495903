/** Which models bots work with, and the providers they come from. */
import { useMemo } from "react";
import { useI18n } from "@/i18n/useI18n";
import { providerChoices, unconnectedProviders } from "@/shared/models/providerChoices";
import { LoadState } from "@/ui/layout/LoadState";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import type { SettingsTarget } from "../settingsTarget";
import { useSettingsTarget } from "../useSettingsTarget";
import { InferencePolicyGroup } from "./InferencePolicyGroup";
import { ModelProviders } from "./ModelProviders";
import { ModelSettingsGate } from "./ModelSettingsGate";
import { ModelRoleSettings } from "./roles/ModelRoleSettings";
import { useRoleChanges } from "./roles/useRoleChanges";
import { type RoleOwner, type RoleStore, useRoleStore } from "./roles/useRoleStore";
import { type ModelRecords, useModelRecords } from "./useModelRecords";
import { useModelRoutes } from "./useModelRoutes";

export function Models() {
  return (
    <ModelSettingsGate>
      <SettingsPage>
        <ModelsContent />
      </SettingsPage>
    </ModelSettingsGate>
  );
}

function ModelsContent() {
  const { target } = useSettingsTarget();
  const records = useModelRecords(target);
  const { loaded, me } = records;
  if (!me || !loaded.data) return <LoadState {...loaded} />;
  const spaceId = target.scope === "space" ? target.spaceId : me.spaceId;
  return (
    <>
      <PageError onRetry={() => void loaded.reload()}>{loaded.error}</PageError>
      <Groups
        records={records}
        target={target}
        owner={{ userId: me.userId, spaceId, scope: target.scope }}
      />
    </>
  );
}

interface GroupsProps {
  records: ModelRecords;
  target: SettingsTarget;
  owner: Omit<RoleOwner, "modelRole">;
}

/** All come together, so that nothing moves once they are there. */
function Groups({ records, target, owner }: GroupsProps) {
  const { t } = useI18n();
  const { catalog, connections } = records;
  const routes = useModelRoutes(target);
  const choices = useMemo(() => providerChoices(catalog), [catalog]);
  const providers = useMemo(
    () => unconnectedProviders(choices, connections),
    [choices, connections],
  );
  const shared = { ...routes, connections, providers };
  const main = useRoleChanges({
    ...shared,
    title: t("Main model"),
    roleStore: useRoleStore({ ...owner, modelRole: "main" }, connections),
  });
  const approval = useRoleChanges({
    ...shared,
    title: t("Approval model"),
    roleStore: useRoleStore({ ...owner, modelRole: "approval" }, connections),
  });
  if (!isKnown(main) || !isKnown(approval)) return <LoadState reload={async () => {}} />;
  const { settings } = main.state;
  const hasMain = !settings || settings.primary || settings.deploymentPrimary;
  return (
    <>
      <ModelRoleSettings changes={main} onManage={routes.manage} />
      <ModelRoleSettings changes={approval} onManage={routes.manage} />
      {target.scope === "account" && (
        <ModelProviders
          records={records}
          routes={routes}
          // Without a main model no bot can work, so choosing one comes next.
          newConnection={hasMain ? { makeDefault: false } : main.connectFor("empty")}
        />
      )}
      <InferencePolicyGroup target={target} />
    </>
  );
}

const isKnown = ({ state }: Pick<RoleStore, "state">) =>
  state.settings !== null || state.error !== null;
