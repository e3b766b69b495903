/** Adds tools of the user's own: a server, or the description of an interface. */
import { useState } from "react";
import { newClientId } from "@/client/clientId";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import { useIsOpen } from "@/client/screen/useIsOpen";
import { useMakeOnce } from "@/client/screen/useMakeOnce";
import type { CapabilityInstall } from "@/contract/integrations/marketplace";
import { t } from "@/i18n/translate";
import { parseWebUrl } from "@/shared/links/parseUrl";
import { emptyForm, installInput, type SourceKind, sourceName } from "./sourceForm";

interface Source {
  kind: SourceKind;
  /** What is installed already. */
  installs: readonly CapabilityInstall[] | undefined;
  /** Gets the id of a server that still wants its sign-in. */
  onAdded: (serverId?: string) => void;
}

export function useAddSource({ kind, installs = [], onAdded }: Source) {
  const [empty] = useState(() => emptyForm(kind));
  const [form, setForm] = useState(empty);
  const [slug] = useState(() => `integration-${newClientId().slice(0, 8)}`);
  const [before] = useState(() => new Set(installs.map(({ id }) => id)));
  const { busy, error, run } = useAction();
  const makeOnce = useMakeOnce();
  const isOpen = useIsOpen();

  const createServer = (name: string) => {
    const endpoint = form.endpoint.trim();
    const input = { slug, name, transport: "streamable_http" as const, endpoint };
    const find = async () => (await rpc("mcp/servers/list")).find((server) => server.slug === slug);
    return makeOnce("mcp/servers/create", input, find);
  };
  const install = (name: string) => {
    const input = installInput(kind, form, name);
    const isIt = ({ id, source }: CapabilityInstall) => source === input.source && !before.has(id);
    const find = async () => (await rpc("capabilities/list")).find(isIt);
    return makeOnce("capabilities/install", input, find);
  };
  const addSource = () =>
    run(async () => {
      // The service refuses it in words that take a programmer.
      if (!parseWebUrl(form.endpoint.trim())) throw new Error(t("That doesn’t look like a URL"));
      const name = sourceName(kind, form, t("Custom connector"));
      const needsSignIn = form.authentication === "oauth";
      const { id } = needsSignIn ? await createServer(name) : await install(name);
      // Whoever has given up meanwhile may be filling in the next form.
      if (isOpen()) onAdded(needsSignIn ? id : undefined);
    }, t("Could not add source"));
  return {
    form,
    isFilled: JSON.stringify(form) !== JSON.stringify(empty),
    change: (part: Partial<typeof form>) => setForm({ ...form, ...part }),
    busy,
    error,
    addSource,
  };
}
