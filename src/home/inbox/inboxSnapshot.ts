import type { Bot } from "@/contract/bots/bots";
import type { Group } from "@/contract/bots/groups";

export const useInboxBot = (_: string | undefined): Bot | undefined => undefined;
export const useInboxGroup = (_: string | undefined): Group | undefined => undefined;
