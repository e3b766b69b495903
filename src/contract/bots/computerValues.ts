/** How a bot's remote computer is kept awake, updated, and reports the commands run on it. */

/** In the order in which an update passes them; a recovery skips "saving". */
export const COMPUTER_UPDATE_STAGES = [
  "preparing",
  "saving",
  "recreating",
  "restoring",
  "reconnecting",
] as const;

export const COMPUTER_HEARTBEAT_INTERVAL_MS = 20_000;

/** Whoever reports a command cuts its output to this length; the record does not check it. */
export const COMPUTER_COMMAND_OUTPUT_MAX_CHARS = 16_000;

interface CommandReport {
  executionId: string;
  status: "running" | "done";
}

/**
 * One record a command, in the order in which the commands began. Reports may arrive late:
 * a command that has ended never runs again.
 */
export function foldComputerCommands<Report extends CommandReport>(
  reports: readonly Report[],
): Report[] {
  const latest = new Map<string, Report>();
  for (const report of reports) {
    const ended = latest.get(report.executionId)?.status === "done";
    if (!ended || report.status === "done") latest.set(report.executionId, report);
  }
  return [...latest.values()];
}
