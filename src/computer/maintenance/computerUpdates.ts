/** The app's one list of computers that are being updated or recovered. */
import { rpc } from "@/client/rpc/rpc";
import { spaceSelectionSeq } from "@/client/server/spaceSelection";
import { loadSessionToken } from "@/client/session/sessionToken";
import { appState } from "@/platform/appState";
import { createComputerUpdates } from "@/shared/computer/computerUpdates";
import { isUnauthorizedError } from "@/shared/request/retry";

/** Nobody sees them before. */
const untilInFront = () =>
  new Promise<void>((resolve) => {
    if (appState.current() !== "background") return resolve();
    const stop = appState.subscribe((activity) => {
      if (activity === "background") return;
      stop();
      resolve();
    });
  });

export const computerUpdates = createComputerUpdates({
  async list() {
    await untilInFront();
    // Asked by nobody, the server would answer that the session has ended.
    if (!(await loadSessionToken())) return [];
    const selection = spaceSelectionSeq();
    try {
      return await rpc("computer/updates");
    } catch (cause) {
      // The refusal was for the space that has been left. The next one may answer.
      const hasMoved = isUnauthorizedError(cause) && selection !== spaceSelectionSeq();
      throw hasMoved ? new Error("Space changed", { cause }) : cause;
    }
  },
  start: (botId, action) => rpc(`computer/${action}`, { botId }),
  dismiss: (id) => rpc("computer/dismissUpdate", { id }),
});
