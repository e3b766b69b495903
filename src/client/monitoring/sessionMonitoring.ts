/**
 * Starts monitoring and keeps it in step with the server and the session. The session's modules are
 * loaded on demand: the start of the app must not wait for them.
 */
import { appState } from "@/platform/appState";
import { secureStorage } from "@/platform/secureStorage";
import { API_BASE_STORAGE_KEY, defaultApiBase } from "../server/serverAddress";
import { reportMobileError } from "./errorReporter";
import { configureMobileMonitoring, resetMobileMonitoring } from "./monitoringClient";

export function startMobileMonitoring() {
  try {
    const server = new URL(secureStorage.getSync(API_BASE_STORAGE_KEY) || defaultApiBase());
    if (/^https?:$/.test(server.protocol)) void configureMobileMonitoring(server.origin, {});
  } catch {}
  attachSessionMonitoring().catch((error) => reportMobileError(error, "mobile.startup"));
}

async function attachSessionMonitoring() {
  const [
    { currentApiBase, subscribeApiBase },
    { rememberSession },
    { authHeaders },
    { loadApiBase },
    { subscribeSessionGeneration },
  ] = await Promise.all([
    import("../server/apiBase"),
    import("../server/place"),
    import("../server/requestContext"),
    import("../server/serverSwitch"),
    import("../session/sessionGeneration"),
  ]);

  const configure = async () => {
    try {
      const apiBase = currentApiBase();
      const isSameSession = rememberSession();
      const headers = await authHeaders();
      if (isSameSession()) await configureMobileMonitoring(apiBase, headers);
    } catch {}
  };

  // Until the saved server is known, the token could go to another one.
  let seen = await loadApiBase();
  subscribeApiBase(() => {
    const apiBase = currentApiBase();
    if (seen !== apiBase) resetMobileMonitoring();
    seen = apiBase;
    void configure();
  });
  subscribeSessionGeneration(() => {
    resetMobileMonitoring();
    void configure();
  });
  appState.subscribe((state) => {
    if (state === "active") void configure();
  });
  await configure();
}
