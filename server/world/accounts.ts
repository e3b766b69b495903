/** The accounts of this server, each made when its user first calls. */
import type { SignedIn } from "../auth/auth";
import { seedDemo } from "../demo/seedDemo";
import { Account } from "./Account";

const accounts = new Map<string, Account>();

export const allAccounts = () => accounts.values();

export function accountFor(user: SignedIn): Account {
  const known = accounts.get(user.userId);
  if (known) {
    known.name = user.name;
    return known;
  }
  const account = new Account(user.userId, user.email, user.name);
  accounts.set(user.userId, account);
  if (user.isDemo) seedDemo(account);
  return account;
}
