/** Offers a new account to sign in with a passkey from now on. */
import { getSignedIn } from "@/client/auth/requests";
import { passwordResetCapabilities } from "@/client/auth/signIn";
import { errorText } from "@/client/errors/errorText";
import { t } from "@/i18n/translate";
import { type DialogButton, dialogs } from "@/platform/dialogs";
import { secureStorage } from "@/platform/secureStorage";
import { passkeyOfferDismissedKey, shouldOfferPasskey } from "@/shared/account/passkeyRules";
import { addPasskey, passkeysAvailable } from "./ceremonies";
import { listPasskeys } from "./passkeyList";

/** Users who have been asked since the app started, or who need not be. */
const settled = new Set<string>();
/** The inbox that asked last. After a sign-in it may be drawn anew while the answer is on its way. */
let isInboxLookedAt = () => false;

/** Asks only while `isWanted`. Whatever fails, or comes too late, is tried again the next time. */
export async function offerPasskeyOnce(userId: string, isWanted: () => boolean): Promise<void> {
  isInboxLookedAt = isWanted;
  if (settled.has(userId)) return;
  settled.add(userId);
  try {
    if (!(await isOfferDue(userId))) return;
    if (isInboxLookedAt()) offer(userId);
    else settled.delete(userId);
  } catch {
    settled.delete(userId);
  }
}

async function isOfferDue(userId: string): Promise<boolean> {
  if (!(await passkeysAvailable(await passwordResetCapabilities()))) return false;
  const dismissed = (await secureStorage.get(passkeyOfferDismissedKey(userId))) === "1";
  if (dismissed) return false;
  const { body } = await getSignedIn("get-session");
  const { user, session } = (body ?? {}) as SessionFacts;
  if (user?.id !== userId || !user.createdAt || !session?.createdAt) return false;
  const facts = { userCreatedAt: user.createdAt, sessionCreatedAt: session.createdAt, dismissed };
  return (
    shouldOfferPasskey({ ...facts, passkeyCount: 0 }) &&
    shouldOfferPasskey({ ...facts, passkeyCount: (await listPasskeys()).length })
  );
}

interface SessionFacts {
  user?: { id?: string; createdAt?: string };
  session?: { createdAt?: string };
}

function offer(userId: string) {
  const dismiss = () => secureStorage.set(passkeyOfferDismissedKey(userId), "1").catch(() => {});
  const accept = () => {
    void dismiss();
    addPasskey().catch((failure) => dialogs.alert(errorText(failure, t("Could not continue"))));
  };
  const buttons: DialogButton[] = [
    { text: t("Not now"), style: "cancel", onPress: () => void dismiss() },
    { text: t("Add passkey"), isPreferred: true, onPress: accept },
  ];
  // Only a clear answer is remembered.
  const onDismiss = () => {};
  dialogs.alert(t("Add a passkey for faster sign-in?"), undefined, buttons, { onDismiss });
}
