import { requireOptionalNativeModule } from "expo";
import { AppRegistry } from "react-native";

/**
 * Runs the app's code once there is a network, also when the app was left or the system has ended it.
 */
export type SendJob = {
  /** Takes the work of the job, which says at its end whether there is more to do. */
  register: (work: () => Promise<void>) => void;
  want: (isWanted: boolean) => Promise<void>;
};

type Module = { wantToSend?: (isWanted: boolean) => Promise<void> };
const module = requireOptionalNativeModule<Module>("TuviNotifications");

export const sendJob: SendJob = {
  // The system is never told that a task has failed, and would wait.
  register: (work) =>
    AppRegistry.registerHeadlessTask("TuviSend", () => () => work().catch(() => {})),
  want: async (isWanted) => module?.wantToSend?.(isWanted),
};
