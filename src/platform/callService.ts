import { requireOptionalNativeModule } from "expo";
import { AppRegistry } from "react-native";

/**
 * The app's own service that keeps a call going while the app is not in front. Null in a build
 * without it.
 */
export type CallService = {
  /** True once the service runs, false when the system refuses. */
  startCall: (botName: string) => Promise<boolean>;
  stopCall: () => Promise<void>;
  /** The user has swiped the app away. */
  addListener: (name: "onAppRemoved", listener: () => void) => { remove: () => void };
};

const module = requireOptionalNativeModule<Partial<CallService>>("TuviNotifications");

/**
 * In the background, timers run only as long as a task does. The service starts this one, which has
 * nothing to do, and ends it.
 */
const TASK = "TuviCall";
if (module?.startCall) AppRegistry.registerHeadlessTask(TASK, () => () => new Promise(() => {}));

export const callService = module?.startCall ? (module as CallService) : null;
