import { accountProcedures } from "./account";
import { artifactProcedures } from "./artifacts";
import { bootstrapProcedures } from "./bootstrap";
import { botProcedures } from "./bots";
import type { Handlers } from "./caller";
import { capabilityProcedures } from "./capabilities";
import { routineProcedures } from "./routines";
import { spaceProcedures } from "./spaces";
import { threadProcedures } from "./threads";

export const handlers: Handlers = {
  ...accountProcedures,
  ...bootstrapProcedures,
  ...spaceProcedures,
  ...botProcedures,
  ...threadProcedures,
  ...routineProcedures,
  ...artifactProcedures,
  ...capabilityProcedures,
};
