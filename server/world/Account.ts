/** Everything that one user has on this server. */
import type { AgentSkill } from "@/contract/bots/agentSkills";
import { Files } from "./files";
import { newId } from "./records";
import { Space } from "./Space";
import { builtinSkills } from "./skills";

export class Account {
  readonly spaces = new Map<string, Space>();
  readonly files = new Files();
  readonly skills = new Map<string, AgentSkill>(builtinSkills().map((skill) => [skill.id, skill]));
  readonly trustedSites = new Set<string>();
  /** AI services that the user has allowed. */
  readonly allowedRecipients = new Set<string>();
  timezone: string | null = null;
  needsSignupSurvey = true;
  /** First answers by nonce: a repeated action is answered, and not done again. */
  private readonly answered = new Map<string, unknown>();

  constructor(
    readonly id: string,
    readonly email: string,
    public name: string,
  ) {
    this.addSpace("Personal");
  }

  get defaultSpace(): Space {
    const [first] = this.spaces.values();
    if (!first) throw new Error("An account always has a space");
    return first;
  }

  addSpace(name: string): Space {
    const space = new Space(newId(), name, this.spaces.size === 0);
    this.spaces.set(space.id, space);
    return space;
  }

  once<T>(nonce: string | undefined, act: () => T): T {
    if (nonce === undefined) return act();
    if (!this.answered.has(nonce)) this.answered.set(nonce, act());
    return this.answered.get(nonce) as T;
  }
}
