import { ORPCError } from "@orpc/server";
import type { ProcedureReply } from "@/contract/procedures/types";
import { urlSite } from "@/shared/links/sites";
import { isHosted } from "../hosted";
import { HOST_PROVIDER } from "../models/catalog";
import { mainModel } from "../models/roles";
import type { Place } from "../world/ownSettings";
import { type Caller, type Handlers, OK } from "./caller";

const VERSION = "0.1.0";
const DAY_MS = 86_400_000;

/** The hosted service never says what its bots run on. */
const UNNAMED_MODELS = {
  defaultProvider: null,
  defaultModel: null,
  hostCredentialProvider: null,
  hostCredentialSource: null,
};

function namedModels(place: Place) {
  const { provider, modelId } = mainModel(place);
  return {
    defaultProvider: provider,
    defaultModel: modelId,
    hostCredentialProvider: HOST_PROVIDER.provider,
    hostCredentialSource: HOST_PROVIDER.source,
  };
}

export const me = ({ account, space }: Caller): ProcedureReply<"me"> => ({
  ticketBoardEnabled: false,
  phoneCallsEnabled: false,
  navLinks: [],
  userId: account.id,
  email: account.email,
  name: account.name,
  spaceId: space.id,
  isDeploymentOwner: !isHosted,
  isAdmin: false,
  needsModel: false,
  hosted: isHosted,
  ...(isHosted ? UNNAMED_MODELS : namedModels({ account, space })),
  computerHost: null,
  canChooseHostComputer: false,
  sandboxProvider: "fake",
  mcpStdioEnabled: false,
  avatarStyle: "organic",
  timezone: account.timezone,
  needsSignupSurvey: account.needsSignupSurvey,
  paymentWalletProvider: { id: "harbor", name: "Harbor Pay" },
});

export const accountProcedures: Handlers = {
  health: () => ({ ok: true, version: VERSION }),
  me: (_, caller) => me(caller),
  "preferences/adoptTimezone": ({ timezone }, caller) => {
    caller.account.timezone = timezone;
    return me(caller);
  },
  "preferences/update": ({ timezone }, caller) => {
    if (timezone !== undefined) caller.account.timezone = timezone;
    return me(caller);
  },
  "analytics/screen": () => OK,
  "notifications/registerPush": () => OK,
  "notifications/unregisterPush": () => OK,
  "onboarding/signupSurvey": (_, { account }) => {
    account.needsSignupSurvey = false;
    return OK;
  },
  "trustedLinkSites/list": (_, { account }) => [...account.trustedSites].sort(),
  "trustedLinkSites/trust": ({ url }, { account }) => {
    const site = urlSite(url);
    if (!site) throw new ORPCError("BAD_REQUEST", { message: "Not a web link." });
    account.trustedSites.add(site);
    return { site };
  },
  "trustedLinkSites/remove": ({ site }, { account }) => {
    account.trustedSites.delete(site);
    return OK;
  },
  "links/favicon": () => ({ icon: null }),
  "runs/list": ({ filter }, { space }) => ({
    runs: space.runActivity((run) =>
      filter === "active"
        ? run.completedAt === null
        : run.completedAt !== null && Date.now() - Date.parse(run.completedAt) < DAY_MS,
    ),
  }),
};
