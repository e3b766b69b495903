import { requireOptionalNativeModule } from "expo";
import { AppRegistry } from "react-native";

/**
 * The app's own service that keeps a call going while the app is not in front. Null in a build
 * without it.
 */
export type CallService = {
  /** True once it runs, false when the system refuses. */
  startCall: (botName: string) => Promise<boolean>;
  stopCall: () => Promise<void>;
};

const module = requireOptionalNativeModule<Partial<CallService>>("TuviNotifications");

/** In the background, timers run only as long as a task does. The service starts this one. */
const TASK = "TuviCall";
let isRegistered = false;
let endTask = () => {};

function registerTask() {
  if (isRegistered) return;
  isRegistered = true;
  AppRegistry.registerHeadlessTask(
    TASK,
    () => () =>
      new Promise<void>((resolve) => {
        endTask = resolve;
      }),
  );
}

export const callService: CallService | null = module?.startCall
  ? {
      startCall: async (botName) => {
        registerTask();
        return (await module.startCall?.(botName)) === true;
      },
      stopCall: async () => {
        endTask();
        await module.stopCall?.();
      },
    }
  : null;
