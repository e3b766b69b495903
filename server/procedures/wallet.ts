import { consentPage } from "../dev/consentPages";
import { now } from "../world/records";
import { setWallet, walletOf } from "../world/wallet";
import type { Handlers } from "./caller";

const CONNECTING_MS = 10 * 60_000;

export const walletProcedures: Handlers = {
  "paymentWallet/status": (_, { account }) => walletOf(account),
  "paymentWallet/connect": (_, { account, origin }) =>
    setWallet(account, {
      status: "connecting",
      userCode: "BLUE-4821",
      expiresAt: new Date(Date.now() + CONNECTING_MS).toISOString(),
      verificationUrl: consentPage(origin, {
        title: "Let Tuvi pay from this wallet?",
        button: "Allow",
        onConfirm: () => setWallet(account, { status: "connected", connectedAt: now() }),
      }),
    }),
  "paymentWallet/disconnect": (_, { account }) => setWallet(account, { status: "disconnected" }),
};
