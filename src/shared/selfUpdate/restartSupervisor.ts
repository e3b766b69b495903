/** Who starts the server again after an update, and what the operator is told about it. */
import type { Environment } from "../service/environment";

const RESTART_SUPERVISOR_ENV = "TUVI_UPDATE_RESTART_SUPERVISOR";

/**
 * The "none" case declares its label as undefined, so label can be read from the union before kind
 * has been checked.
 */
export type RestartSupervisor =
  { kind: "declared" | "systemd" | "pm2"; label: string } | { kind: "none"; label?: undefined };

/**
 * Checks run from the most explicit sign to the least, and the first hit wins. Values are trimmed,
 * so a variable holding only spaces counts as unset and the next check decides.
 */
export function detectRestartSupervisor(environment: Environment): RestartSupervisor {
  const value = (name: string) => environment[name]?.trim();
  const declared = value(RESTART_SUPERVISOR_ENV);
  if (declared) return { kind: "declared", label: declared };
  // systemd gives this variable to the units it starts.
  if (value("INVOCATION_ID")) return { kind: "systemd", label: "systemd" };
  // A pm_id of "0" counts too, because it is a non-empty string here and not a number.
  if (value("pm_id") || value("PM2_HOME")) return { kind: "pm2", label: "pm2" };
  return { kind: "none" };
}

export function restartSupervisorAdvice(supervisor: RestartSupervisor): string {
  return supervisor.kind === "none"
    ? `No process supervisor was detected, so Tuvi will not exit on its own. Restart the API, worker, and web processes yourself, or set ${RESTART_SUPERVISOR_ENV} to the supervisor that restarts them (for example "docker" with restart: unless-stopped, or run under systemd with Restart=always).`
    : `Tuvi will exit after updating and ${supervisor.label} will start it on the new code.`;
}
