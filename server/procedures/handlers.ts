import { accountProcedures } from "./account";
import { aiConsentProcedures } from "./aiConsent";
import { approvalProcedures } from "./approvals";
import { artifactProcedures } from "./artifacts";
import { bootstrapProcedures } from "./bootstrap";
import { botNoteProcedures } from "./botNotes";
import { botProcedures } from "./bots";
import type { Handlers } from "./caller";
import { capabilityProcedures } from "./capabilities";
import { computerProcedures } from "./computers";
import { connectionProcedures } from "./connections";
import { exportProcedures } from "./export";
import { kidsProcedures } from "./kids";
import { messagingProcedures } from "./messaging";
import { modelProcedures } from "./models";
import { pluginProcedures } from "./plugins";
import { routineProcedures } from "./routines";
import { searchProcedures } from "./search";
import { spaceProcedures } from "./spaces";
import { supportProcedures } from "./support";
import { threadProcedures } from "./threads";
import { toolProcedures } from "./tools";
import { usageProcedures } from "./usage";
import { vaultProcedures } from "./vault";
import { voiceProcedures } from "./voice";
import { walletProcedures } from "./wallet";

export const handlers: Handlers = {
  ...accountProcedures,
  ...aiConsentProcedures,
  ...approvalProcedures,
  ...bootstrapProcedures,
  ...spaceProcedures,
  ...botProcedures,
  ...botNoteProcedures,
  ...threadProcedures,
  ...searchProcedures,
  ...routineProcedures,
  ...artifactProcedures,
  ...capabilityProcedures,
  ...connectionProcedures,
  ...toolProcedures,
  ...pluginProcedures,
  ...vaultProcedures,
  ...voiceProcedures,
  ...messagingProcedures,
  ...kidsProcedures,
  ...supportProcedures,
  ...walletProcedures,
  ...usageProcedures,
  ...exportProcedures,
  ...computerProcedures,
  ...modelProcedures,
};
