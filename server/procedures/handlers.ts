import { accountProcedures } from "./account";
import { artifactProcedures } from "./artifacts";
import { botProcedures } from "./bots";
import type { Handlers } from "./caller";
import { routineProcedures } from "./routines";
import { spaceProcedures } from "./spaces";
import { threadProcedures } from "./threads";

export const handlers: Handlers = {
  ...accountProcedures,
  ...spaceProcedures,
  ...botProcedures,
  ...threadProcedures,
  ...routineProcedures,
  ...artifactProcedures,
};
