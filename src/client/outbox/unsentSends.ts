/** Binds the outbox to the server, the session and the device, and starts it when it may deliver. */

import { t } from "@/i18n/translate";
import { appState } from "@/platform/appState";
import { clipboard } from "@/platform/clipboard";
import { type DialogButton, dialogs } from "@/platform/dialogs";
import { sendJob } from "@/platform/sendJob";
import { isModelRequiredSendError } from "@/shared/runs/runErrorTexts";
import { truncatePlainText } from "@/shared/text/textCut";
import { integrationsCacheScope } from "../cache/integrationsScope";
import { errorText } from "../errors/errorText";
import { openRoute } from "../openRoute";
import { isServerReachable, subscribeServerReachable } from "../rpc/reachability";
import { rpc } from "../rpc/rpc";
import { currentApiBase } from "../server/apiBase";
import { rememberSession } from "../server/place";
import { captureApiRequestContext } from "../server/requestContext";
import { selectedSpaceId } from "../server/selectedSpace";
import { isChildSessionActive } from "../session/childSession";
import { subscribeSessionGeneration } from "../session/sessionGeneration";
import { loadSessionToken } from "../session/sessionToken";
import { loadVerifiedIntegrationsScope } from "../session/verifiedScope";
import { offerWhatWaitsElsewhere } from "./movedServer";
import { outboxDisk } from "./outboxDisk";
import {
  configureUnsentSends,
  isInScope,
  removeSends,
  restoreUnsentSends,
  unsentSendList,
} from "./outboxStore";
import { sendWaitingMessages } from "./sendLoop";
import type { OutboxScope, SendRequest, UnsentSend } from "./unsentSend";

let known: { scope: OutboxScope; isSameSession: () => boolean } | undefined;

const scope = () => (known?.isSameSession() ? known.scope : null);

/** Finds out whose messages these are, and reads back what waits for them. */
export async function prepareUnsentSends(): Promise<void> {
  const apiBase = currentApiBase();
  const spaceId = selectedSpaceId();
  const isSameSession = rememberSession();
  const current = scope();
  if (!current || current.spaceId !== spaceId) {
    const verified = await loadVerifiedIntegrationsScope();
    const fits = verified?.apiBase === apiBase && (spaceId || verified.selectionId === null);
    const account = verified && fits ? verified : await integrationsCacheScope();
    if (!isSameSession() || spaceId !== selectedSpaceId()) {
      throw new Error(t("Failed to send message"));
    }
    const { userId } = account;
    known = { scope: { apiBase, spaceId: spaceId ?? account.spaceId, userId }, isSameSession };
  }
  restoreUnsentSends();
}

/** Without the system's job, unsent messages would wait until the user returns. */
const leaveToJob = () => sendJob.want(unsentSendList.get().some(isWaiting));
const isWaiting = (send: UnsentSend) =>
  isInScope(send) && (send.state === "queued" || send.state === "pending");

/** The work of the system's job. */
export async function sendForJob() {
  if (isChildSessionActive() || !(await loadSessionToken())) return sendJob.want(false);
  try {
    await prepareUnsentSends();
    await sendWaitingMessages(true);
  } catch {
    return sendJob.want(true);
  }
  await leaveToJob();
}

/** Gives the function that stops the outbox. */
export function startUnsentSends(): () => void {
  let stopped = false;
  const deliver = async (force = false) => {
    try {
      if (!(await loadSessionToken())) return;
      await prepareUnsentSends();
      if (stopped) return;
      offerWhatWaitsElsewhere().catch(() => {});
      await sendWaitingMessages(force);
    } catch {}
  };
  void deliver();
  const stops = [
    // Whoever signs in finds what they had written before.
    subscribeSessionGeneration(() => void deliver()),
    subscribeServerReachable(() => {
      if (isServerReachable()) void deliver();
    }),
    appState.subscribe((state) => {
      if (state === "active") void deliver(true);
      else if (state === "background") leaveToJob().catch(() => {});
    }),
  ];
  return () => {
    stopped = true;
    for (const stop of stops) stop();
  };
}

/** A send goes to the space in which it was made, wherever the user is by now. */
const requestFor =
  (spaceId: string | null): SendRequest =>
  async (procedure, input, options) => {
    const requestContext = await captureApiRequestContext(spaceId);
    return rpc(procedure, ...([input, { ...options, requestContext }] as never));
  };

/** What an alert has room for. */
const SHOWN_LENGTH = 500;

function notDelivered(send: UnsentSend) {
  const { error, imageConfirmation, state } = send;
  if (isModelRequiredSendError(error)) {
    offerModelSettings();
  } else if (state === "refused") {
    showRefused(send);
  } else if (!imageConfirmation) {
    dialogs.alert(t("Failed to send message"), error);
  }
}

/** The bot may have been deleted elsewhere, and with it the chat in which the message stands. */
function showRefused({ error, clientNonce, payload: { displayText } }: UnsentSend) {
  const text = truncatePlainText(displayText, SHOWN_LENGTH);
  const copy = () => clipboard.writeText(displayText).catch(() => {});
  const remove = () => removeSends((each) => each.clientNonce === clientNonce);
  const buttons: DialogButton[] = [
    { text: t("Delete"), style: "destructive", onPress: remove },
    { text: t("Close"), style: "cancel" },
  ];
  if (text) buttons.push({ text: t("Copy"), isPreferred: true, onPress: () => void copy() });
  dialogs.alert(t("Failed to send message"), [error, text].filter(Boolean).join("\n\n"), buttons);
}

/** For whoever can't send anything because the account has no model. */
export const offerModelSettings = () =>
  dialogs.alert(t("Add an AI model to keep chatting"), undefined, [
    { text: t("Not Now"), style: "cancel" },
    { text: t("Add Model"), isPreferred: true, onPress: openModelSettings },
  ]);

export const openModelSettings = () => openRoute("/(settings)/models");

const isSignedIn = () =>
  rpc("me").then(
    () => true,
    () => false,
  );

configureUnsentSends({
  requestFor,
  serverReachable: isServerReachable,
  isSignedIn,
  scope,
  disk: outboxDisk,
  errorText: (failure) => errorText(failure, t("Failed to send message")),
  notDelivered,
});
