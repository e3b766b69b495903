/** Settings that belong to the account, or to one space that has its own. */
import type { Caller } from "../procedures/caller";

export type SettingsScope = { scope?: "account" | "space" | undefined };

/** Gives the record that an input means; it is made when it is first asked for. */
export function ownSettings<T>(initial: (caller: Caller, scope: "account" | "space") => T) {
  const held = new WeakMap<object, T>();
  return (caller: Caller, { scope = "account" }: SettingsScope): T => {
    const owner = scope === "space" ? caller.space : caller.account;
    const settings = held.get(owner) ?? initial(caller, scope);
    held.set(owner, settings);
    return settings;
  };
}
