/** Offers the ways to sign in that need no password. */

import { externalSignIns } from "./externalSignIn";
import { SignInButton } from "./SignInButton";
import type { SignInState } from "./useSignIn";

export function ExternalButtons({ state }: { state: SignInState }) {
  const { capabilities, busy, startExternal } = state;
  if (!capabilities) return null;
  return externalSignIns(capabilities).map(({ label, icon, prominence, start }) => (
    <SignInButton
      key={label}
      label={label}
      icon={icon && { android: icon }}
      prominence={prominence}
      disabled={busy}
      onPress={() => void startExternal(start)}
    />
  ));
}
