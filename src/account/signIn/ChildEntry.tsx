import { router } from "expo-router";
import { kidsUiEnabled } from "@/client/kidsEntry";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { TextLink } from "./TextLink";
import type { AuthMode } from "./useSignIn";

/** A child's device needs no account: the parent's has made a code for it. */
export const ChildEntry = ({ mode }: { mode: AuthMode }) =>
  kidsUiEnabled && mode === "in" ? (
    <TextLink label={kidsCopy.pairing.childEntry} onPress={() => router.push("/kids-pair")} />
  ) : null;
