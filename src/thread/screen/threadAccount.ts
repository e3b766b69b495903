/** What the chat needs to know of the user's account. */
import { rpcQuery, seldomChanged } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";
import type { ComposerSkill } from "../composer/ComposerPickers";

export const useAccount = () => useLoaded(rpcQuery("me")).data;

const NONE: readonly ComposerSkill[] = [];

/** Without an answer the composer offers no skills. */
export const useAgentSkills = (): readonly ComposerSkill[] =>
  useLoaded({ ...rpcQuery("agentSkills/list"), ...seldomChanged }).data ?? NONE;
