/** Offers the ways to sign in that need no password. */
import { externalSignIns } from "./externalSignIn";
import { SignInButton } from "./SignInButton";
import type { SignInState } from "./useSignIn";

export function ExternalButtons({ state }: { state: SignInState }) {
  const { capabilities, hasPasskeys, busy, signup, startExternal } = state;
  if (!capabilities) return null;
  return externalSignIns(capabilities, { hasPasskeys, signup }).map((way) => (
    <SignInButton
      key={way.label}
      label={way.label}
      icon={way.icon && { android: way.icon }}
      prominence={way.prominence}
      disabled={busy}
      onPress={() => void startExternal(way.start)}
    />
  ));
}
