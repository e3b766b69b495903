/** The app's one list of computers that are being updated or recovered. */
import { rpc } from "@/client/rpc/rpc";
import { spaceSelectionSeq } from "@/client/server/spaceSelection";
import { loadSessionToken } from "@/client/session/sessionToken";
import { appState } from "@/platform/appState";
import { createComputerUpdates } from "@/shared/computer/computerUpdates";
import { isUnauthorizedError } from "@/shared/request/retry";
import { until } from "@/shared/state/store";

export const computerUpdates = createComputerUpdates({
  async list() {
    // Nobody sees them before.
    const activity = { get: appState.current, subscribe: appState.subscribe };
    await until(activity, (state) => state !== "background");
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
