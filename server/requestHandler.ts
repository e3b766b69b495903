/** Every request passes here: faults first, then sign-in, procedures, tools for tests, the app. */
import type { IncomingMessage, RequestListener, ServerResponse } from "node:http";
import { json } from "node:stream/consumers";
import { toNodeHandler } from "better-auth/node";
import { z } from "zod";
import { ACCOUNT_EXPORT_PATH, answerAccountExport } from "./accountExport";
import type { Auth } from "./auth/auth";
import { withBrowserPages } from "./auth/browserPages";
import { answerPage } from "./computers/pages";
import { answerScreen, SCREEN_PATH } from "./computers/screenRequests";
import { answerConsent, CONSENT_PATH } from "./dev/consentPages";
import { applyFault, FaultSchema, setFaults } from "./dev/faults";
import { lastCodeFor } from "./dev/mail";
import { DIAGRAM_LIBRARY_PATH, serveDiagramLibrary } from "./diagramLibrary";
import { sendClassifier } from "./kids/classifier";
import { moveKidsClock } from "./kids/clock";
import { answerModels, isModelServerPath } from "./models/modelServer";
import { answerProviderPage, isProviderPage } from "./models/signIns";
import { callerOf, procedureHandler } from "./procedures/handler";
import { answerTools, isToolPath } from "./tools/toolServers";
import { finishToolSignIn, SIGN_IN_PATH } from "./tools/toolSignIns";
import { answerVoice, VOICE_PATH } from "./voice/voiceRequests";
import { serveWebApp } from "./webApp";
import { answerWebhook } from "./webhooks";
import { WEBHOOK_PATH } from "./world/webhooks";

/** The app's own pages, served by this server or by Expo's development server. */
const APP_ORIGIN = /^https?:\/\/(localhost|127\.0\.0\.1):\d+$/;

export function requestHandler(auth: Auth): RequestListener {
  const answerAuth = toNodeHandler(withBrowserPages(auth.handler));
  const answerProcedure = procedureHandler(auth);

  return async (request, response) => {
    try {
      const url = new URL(request.url ?? "/", "http://127.0.0.1");
      const { pathname, searchParams } = url;
      allowApp(request, response);
      if (request.method === "OPTIONS") return void response.writeHead(204).end();
      if (pathname === "/dev/faults") return await changeFaults(request, response);
      if (pathname === "/dev/code") {
        return void response.end(lastCodeFor(searchParams.get("to") ?? "") ?? "");
      }
      if (/^\/dev\/(desk|mailbox)$/.test(pathname)) {
        return await answerPage(pathname, request, response);
      }
      if (pathname === "/dev/clock") {
        moveKidsClock(Number(searchParams.get("minutes")));
        return void response.writeHead(204).end();
      }
      if (pathname === "/dev/classifier") {
        sendClassifier(searchParams.get("is"));
        return void response.writeHead(204).end();
      }
      if (await applyFault(pathname, request, response)) return;
      if (pathname.startsWith(SCREEN_PATH)) return await answerScreen(pathname, request, response);
      if (pathname.startsWith("/api/auth/")) return await answerAuth(request, response);
      if (pathname.startsWith("/rpc/")) return await answerProcedure(request, response);
      if (pathname.startsWith(VOICE_PATH)) {
        const caller = await callerOf(auth, request);
        return await answerVoice(pathname, request, response, caller);
      }
      if (isToolPath(pathname)) return await answerTools(pathname, request, response);
      if (pathname === SIGN_IN_PATH) return await finishToolSignIn(searchParams, response);
      if (pathname.startsWith(CONSENT_PATH)) return answerConsent(pathname, request, response);
      if (pathname.startsWith(WEBHOOK_PATH)) return answerWebhook(pathname, request, response);
      if (isModelServerPath(pathname)) {
        return answerModels(pathname, request.headers.authorization, response);
      }
      if (isProviderPage(pathname)) return answerProviderPage(url, response);
      if (pathname === "/api/monitoring/config") return void response.end("{}");
      if (pathname === DIAGRAM_LIBRARY_PATH) return serveDiagramLibrary(response);
      if (pathname === ACCOUNT_EXPORT_PATH) {
        return await answerAccountExport(searchParams.get("token"), response);
      }
      if (pathname.startsWith("/api/")) return void response.writeHead(404).end();
      await serveWebApp(url, response);
    } catch (error) {
      console.error(error);
      if (!response.headersSent) response.writeHead(500);
      response.end();
    }
  };
}

function allowApp(request: IncomingMessage, response: ServerResponse) {
  const { origin } = request.headers;
  if (!origin || !APP_ORIGIN.test(origin)) return;
  response.setHeader("access-control-allow-origin", origin);
  response.setHeader("access-control-allow-methods", "GET, POST, OPTIONS");
  const asked = request.headers["access-control-request-headers"];
  if (asked) response.setHeader("access-control-allow-headers", asked);
  response.setHeader(
    "access-control-expose-headers",
    "etag, set-auth-token, retry-after, x-set-cookie",
  );
  response.setHeader("vary", "origin");
}

async function changeFaults(request: IncomingMessage, response: ServerResponse) {
  const faults = z.array(FaultSchema).safeParse(await json(request).catch(() => undefined));
  if (faults.success) setFaults(faults.data);
  response.writeHead(faults.success ? 204 : 400).end();
}
