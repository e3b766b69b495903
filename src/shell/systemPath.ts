/** Turns the links and shares that the system hands over into paths of this app. */
import { isChildSessionActive } from "@/client/session/childSession";
import { share } from "@/platform/share";
import { receiveIncomingShare } from "@/ui/navigation/incomingShare";
import { closeSettingsSheet, isSettingsLink, linkScreen } from "@/ui/navigation/settingsSheet";

const KIDS_PAIRING = /^(?:[a-z][a-z0-9+.-]*:\/\/)?\/?kids\/pair/i;

interface SystemPath {
  path: string;
  /** Whether it started the app. */
  initial: boolean;
}

/** Gives null for what must not open anything. */
export function redirectSystemPath({ path, initial }: SystemPath): string | null {
  // A link must not lead a child past the family PIN.
  if (isChildSessionActive()) return null;
  const isShare = linkScreen(path) === share.linkHost;
  receiveIncomingShare(isShare, initial);
  if (!isSettingsLink(path)) closeSettingsSheet();
  return isShare ? "/share" : path.replace(KIDS_PAIRING, "/kids-pair");
}
