/** A rule of each kind, among them a long one. */
import type { Account } from "../world/Account";
import { approvalsOf, storeRule } from "../world/approvals";

export function addRules(account: Account) {
  const approvals = approvalsOf({ account, space: account.defaultSpace }, {});
  const add = (...[effect, matchKind, matchValue]: Parts) =>
    storeRule(approvals, { effect, matchKind, matchValue });
  add("always_allow", "tool", "browser_navigate");
  add("deny", "tool", "gmail_delete_all_messages_in_trash");
  add("require_approval", "category", "purchase");
  add("always_allow", "connector", "notion");
  add("deny", "site", "tracking.newsletter.advertising-partners.example.com");
}

type Rule = Parameters<typeof storeRule>[1];
type Parts = [Rule["effect"], Rule["matchKind"], string];
