/**
 * A server of one's own gets another address, and what was written for it lies on the device under the
 * old one. Only the user can say that both are the same server: a stranger's may give itself any user.
 */
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";
import { files } from "@/platform/files";
import type { Place } from "@/platform/place";
import { draftFolder, draftServers, moveDrafts } from "../cache/draftFolder";
import { rememberSession } from "../server/place";
import { isChildSessionActive } from "../session/childSession";
import { type OutboxOwner, serversOf } from "./outboxOwner";
import { outboxHost, readdressSends, unsentSendsOf } from "./outboxStore";
import { sendWaitingMessages } from "./sendLoop";

/** Messages and drafts that the user has left at an old address. New ones are asked about again. */
const LEFT: Place = { root: "documents", segments: ["left-at-old-address.json"] };

function readLeft(): readonly unknown[] {
  try {
    const left = JSON.parse(files.readText(LEFT));
    return Array.isArray(left) ? left : [];
  } catch {
    return [];
  }
}

function leave(all: readonly string[]) {
  try {
    files.writeText(LEFT, JSON.stringify([...new Set([...readLeft(), ...all])]));
  } catch {}
}

/** A name for each message and each draft that lies there. */
function waitingFor(owner: OutboxOwner): string[] {
  const drafts = files.listTree(draftFolder(owner));
  return [
    ...unsentSendsOf(owner).map(({ clientNonce }) => clientNonce),
    ...drafts.map(({ place, modifiedAt }) => [...place.segments, modifiedAt].join("/")),
  ];
}

let hasAsked = () => false;

/** Asks once in each session, for one old address after the other. */
export async function offerWhatWaitsElsewhere(): Promise<void> {
  const scope = outboxHost()?.scope();
  if (!scope || isChildSessionActive() || hasAsked()) return;
  const isSameSession = rememberSession();
  hasAsked = isSameSession;
  const { userId, apiBase } = scope;
  const others = new Set([...serversOf(userId), ...draftServers(userId)]);
  others.delete(apiBase);
  for (const other of others) {
    const owner = { userId, apiBase: other };
    const waiting = waitingFor(owner);
    const left = readLeft();
    if (waiting.every((each) => left.includes(each))) continue;
    const mayMove = await ask(other, apiBase);
    if (!isSameSession()) return;
    if (!mayMove) {
      leave(waiting);
      continue;
    }
    moveDrafts(owner, { userId, apiBase });
    await readdressSends(owner, apiBase);
    void sendWaitingMessages(true);
  }
}

const ask = (from: string, to: string) =>
  new Promise<boolean>((answer) => {
    dialogs.alert(
      t("Move your unsent messages?"),
      t(
        "Messages and drafts for the server {from} are still on this device. You can move them to {to}.",
        {
          from,
          to,
        },
      ),
      [
        { text: t("Leave them"), style: "cancel", onPress: () => answer(false) },
        { text: t("Move"), isPreferred: true, onPress: () => answer(true) },
      ],
    );
  });
