import { requireOptionalNativeModule } from "expo";

/**
 * The app's own service that keeps a call going while the app is not in front. Null in a build
 * without it.
 */
export type CallService = {
  /** True once it runs, false when the system refuses. */
  startCall: (botName: string) => Promise<boolean>;
  stopCall: () => Promise<void>;
};

export const callService = requireOptionalNativeModule<CallService>("TuviNotifications");
