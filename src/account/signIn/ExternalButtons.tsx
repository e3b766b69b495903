/** Offers the ways to sign in that need no password. */
import { useEffect, useState } from "react";
import type { AuthCapabilities } from "@/contract/account/signIn";
import { passkeysAvailable } from "../passkeys/ceremonies";
import { externalSignIns } from "./externalSignIn";
import { SignInButton } from "./SignInButton";
import type { SignInState } from "./useSignIn";

export function ExternalButtons({ state }: { state: SignInState }) {
  const { capabilities, busy, signup, startExternal } = state;
  const hasPasskeys = usePasskeysAvailable(capabilities);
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

function usePasskeysAvailable(capabilities: AuthCapabilities | undefined): boolean {
  const [servers, setServers] = useState<AuthCapabilities>();
  useEffect(() => {
    let isWanted = true;
    passkeysAvailable(capabilities).then(
      (available) => isWanted && setServers(available ? capabilities : undefined),
      () => {},
    );
    return () => {
      isWanted = false;
    };
  }, [capabilities]);
  return capabilities !== undefined && servers === capabilities;
}
