/** Turns the links and shares that the system hands over into paths of this app. */
import { receiveSignInLink } from "@/client/auth/lateSignIn";
import { isSigningInElsewhere } from "@/client/auth/singleSignOn";
import { isChildSessionActive } from "@/client/session/childSession";
import { loadFamilyLock } from "@/client/session/familyLock";
import { loadSessionToken } from "@/client/session/sessionToken";
import { currentChildMode } from "@/kids/childMode";
import { leaveEndedSession } from "@/kids/nextCode";
import { share } from "@/platform/share";
import { hasIncomingShare, receiveIncomingShare } from "@/ui/navigation/incomingShare";
import type { openChatOnce } from "@/ui/navigation/openChatOnce";
import { closeSettingsSheet, isSettingsLink, linkScreen } from "@/ui/navigation/settingsSheet";
import { notificationOpenTargetFromLink } from "./notificationRoutes";
import { takeRestartPath } from "./restart";

const KIDS_PAIRING = /^(?:[a-z][a-z0-9+.-]*:\/\/)?\/?kids\/pair/i;

/** What may follow the address of a link that ends a sign-in at another service. */
const SIGN_IN_ANSWER = /[?&](cookie|error)=/;

/** Android hands the link of such a sign-in to the routes, too, though it holds the new session. */
function endsSignInElsewhere(path: string): boolean {
  const leadsBack = ["sign-in", "account"].includes(linkScreen(path));
  return leadsBack && (isSigningInElsewhere() || SIGN_IN_ANSWER.test(path));
}

interface SystemPath {
  path: string;
  /** Whether the link started the app. */
  initial: boolean;
}

/** Without a session, all other links lead no further than the sign-in. */
const opensWithoutSession = (path: string) =>
  ["", "sign-in", share.linkHost].includes(linkScreen(path)) || KIDS_PAIRING.test(path);

/** Gives null for what must not open anything, or has been opened by `openChat`. */
export async function systemPath(
  { path, initial }: SystemPath,
  openChat: typeof openChatOnce,
): Promise<string | null> {
  await loadFamilyLock();
  const isShare = linkScreen(path) === share.linkHost;
  const restartPath = initial && takeRestartPath();
  // A link must not lead a child past the family PIN.
  const isLocked =
    isChildSessionActive() && !(KIDS_PAIRING.test(path) && (await leaveEndedSession()));
  if (isLocked) {
    // Whoever knows the family PIN may have come with a share.
    if (!currentChildMode()) receiveIncomingShare(isShare, initial);
    return null;
  }
  if (restartPath) {
    receiveIncomingShare(isShare, initial);
    return hasIncomingShare() ? "/share" : restartPath;
  }
  if (endsSignInElsewhere(path)) {
    void receiveSignInLink(path);
    return null;
  }
  if (!opensWithoutSession(path) && !(await loadSessionToken())) return null;
  receiveIncomingShare(isShare, initial);
  if (!isSettingsLink(path)) closeSettingsSheet();
  if (isShare) return "/share";
  const chat = notificationOpenTargetFromLink(path);
  // The router would put the chat in the place of the open one, and Back would miss that.
  if (chat && !initial) {
    openChat(chat);
    return null;
  }
  // The router reads a link otherwise than a path: what is escaped in a name would end the name.
  return path.replace(KIDS_PAIRING, "/kids-pair").replace(/^tuvi:\/+/i, "/");
}
