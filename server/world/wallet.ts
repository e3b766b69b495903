/** The wallet of an account. It is connected on its provider's page. */
import type { ProcedureReply } from "@/contract/procedures/types";
import type { Account } from "./Account";

type Wallet = ProcedureReply<"paymentWallet/status">;

const wallets = new WeakMap<Account, Wallet>();

export const walletOf = (account: Account): Wallet =>
  wallets.get(account) ?? { status: "disconnected" };

export function setWallet(account: Account, wallet: Wallet): Wallet {
  wallets.set(account, wallet);
  return wallet;
}
