/** Connects outside apps and tools to the space, and shows the plugins that bots can get. */
import { useState } from "react";
import { usePlaceKey } from "@/client/server/usePlaceKey";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useBackButton } from "@/ui/navigation/useBackButton";
import type { Adding } from "./AddCustomMenu";
import { AddSource } from "./AddSource";
import { AppBrowser } from "./AppBrowser";
import { ImportPlugin } from "./ImportPlugin";
import { useToolServers } from "./useToolServers";

/** Each space has its own apps: nothing of one is left when the user goes to another. */
export const Integrations = () => <IntegrationsPage key={usePlaceKey()} />;

function IntegrationsPage() {
  const { t } = useI18n();
  const tools = useToolServers();
  const [adding, setAdding] = useState<Adding>();
  const [address, setAddress] = useState("");
  const closeAdding = () => setAdding(undefined);
  useBackButton(adding !== undefined, closeAdding);
  if (!adding) return <AppBrowser tools={tools} onAdd={setAdding} />;
  return (
    <SettingsPage key="adding">
      <NativeActionButton
        label={t("Back")}
        prominence="secondary"
        fill={false}
        onPress={closeAdding}
      />
      {adding === "github" ? (
        <ImportPlugin address={address} onChange={setAddress} />
      ) : (
        <AddSource
          kind={adding}
          installs={tools.installs}
          onCancel={closeAdding}
          onAdded={(serverId) => {
            closeAdding();
            tools.takeIn(serverId);
          }}
        />
      )}
    </SettingsPage>
  );
}
