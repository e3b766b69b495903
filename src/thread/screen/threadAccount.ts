/** What the chat needs to know of the user's account. */
import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useState } from "react";
import { rpc } from "@/client/rpc/rpc";
import type { ProcedureReply } from "@/contract/procedures/types";
import type { ComposerSkill } from "../composer/ComposerPickers";

/** Unknown until the server has answered, and asked for again each time the chat is opened. */
export function useAccount(): ProcedureReply<"me"> | undefined {
  const [account, setAccount] = useState<ProcedureReply<"me">>();
  useFocusEffect(
    useCallback(() => {
      let isFocused = true;
      rpc("me").then(
        (me) => isFocused && setAccount(me),
        () => {},
      );
      return () => {
        isFocused = false;
      };
    }, []),
  );
  return account;
}

/** Without an answer the composer offers no skills. */
export function useAgentSkills(): readonly ComposerSkill[] {
  const [skills, setSkills] = useState<readonly ComposerSkill[]>([]);
  useEffect(() => {
    rpc("agentSkills/list").then(setSkills, () => {});
  }, []);
  return skills;
}
