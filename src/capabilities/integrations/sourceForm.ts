/** What people fill in to add tools of their own, and what the service gets of it. */
import type { ProcedureInput } from "@/contract/procedures/types";

export type SourceKind = "mcp" | "api" | "graphql" | "executor" | "treg";
export type Authentication = "none" | "bearer" | "header" | "oauth";

export interface SourceForm {
  name: string;
  endpoint: string;
  authentication: Authentication;
  headerName: string;
  /** Stays in the form: no route, log or saved copy gets it. */
  credential: string;
}

const TREG_ENDPOINT = process.env.EXPO_PUBLIC_TREG_MCP_URL ?? "https://treg.example.com/mcp/";

const SERVICE_NAMES: Partial<Record<SourceKind, string>> = { treg: "Treg", executor: "Executor" };

/** Services whose endpoints always want a token. */
export const wantsToken = (kind: SourceKind) => kind in SERVICE_NAMES;

export const emptyForm = (kind: SourceKind): SourceForm => ({
  name: SERVICE_NAMES[kind] ?? "",
  endpoint: kind === "treg" ? TREG_ENDPOINT : "",
  authentication: wantsToken(kind) ? "bearer" : "none",
  headerName: "x-api-key",
  credential: "",
});

/** `otherwise` is the name of whatever has none. */
export const sourceName = (kind: SourceKind, { name }: SourceForm, otherwise: string): string =>
  name.trim() || SERVICE_NAMES[kind] || (kind === "graphql" ? "GraphQL" : otherwise);

export function installInput(
  kind: SourceKind,
  form: SourceForm,
  name: string,
): ProcedureInput<"capabilities/install"> {
  const { endpoint, authentication, headerName } = form;
  const secret = form.credential.trim();
  const auth =
    authentication === "header"
      ? { type: "header", name: headerName.trim() }
      : { type: authentication === "bearer" ? "bearer" : "none" };
  const configs = {
    mcp: { preset: "custom", auth },
    executor: { preset: "custom", auth },
    treg: { preset: "treg", auth: { type: "bearer" } },
    api: { openApi: true, auth },
    graphql: { auth },
  };
  return {
    kind: kind === "api" || kind === "graphql" ? kind : "mcp",
    name,
    source: endpoint.trim(),
    ...(authentication !== "none" && secret && { credential: secret }),
    config: configs[kind],
  };
}
