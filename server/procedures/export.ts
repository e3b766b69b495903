import { ORPCError } from "@orpc/server";
import { IDENTITY_CONFIRMATION_REQUIRED } from "@/contract/account/identityConfirmation";
import { offerAccountExport } from "../accountExport";
import { confirmedIdentity } from "../auth/confirmedIdentity";
import type { Handlers } from "./caller";

export const exportProcedures: Handlers = {
  "export/accountToken": (_, { account, sessionId }) => {
    if (!confirmedIdentity.has(sessionId)) {
      throw new ORPCError(IDENTITY_CONFIRMATION_REQUIRED, { status: 403 });
    }
    return { token: offerAccountExport(account) };
  },
};
