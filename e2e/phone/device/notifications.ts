/** The list of notifications, and the app's own module that fills it while no screen is open. */
import type { Timers } from "./engine";
import { NativeModule } from "./expo";

export class Notifications {
  /** Titles of those that the app's module has posted. */
  own: string[] = [];
  isCallServiceRunning = false;
  /** Whether the app wants to be woken once there is a network. */
  hasSendJob = false;
  /** Told when the service of a call has ended. */
  onCallServiceEnd = () => {};

  constructor(private readonly timers: Timers) {}

  private readonly pushed = Object.assign(new NativeModule(), {
    getLastNotificationResponse: () => null,
  });

  /** `data` is what the server has pushed along. */
  tap(data: object) {
    this.pushed.emit("onDidReceiveNotificationResponse", {
      actionIdentifier: "expo.modules.notifications.actions.DEFAULT",
      notification: { date: Date.now(), request: { identifier: "1", content: { data } } },
    });
  }

  readonly follower = Object.assign(new NativeModule(), {
    getSettings: async () => ({
      liveConnection: false,
      messages: true,
      scheduledTasks: true,
      needsAttention: true,
    }),
    hasPromotedSettings: () => false,
    rest: async (isResting: boolean) => {
      if (isResting) this.own = [];
    },
    stop: async (isSignedOut: boolean) => {
      if (isSignedOut) this.own = [];
    },
    wantToSend: async (isWanted: boolean) => {
      this.hasSendJob = isWanted;
    },
    /** Timers go on in the background as long as the service runs, which Android starts only in front. */
    startCall: async () => {
      if (this.timers.isInBackground && !this.isCallServiceRunning) return false;
      this.isCallServiceRunning = true;
      this.timers.setTask(true);
      return true;
    },
    stopCall: async () => {
      this.isCallServiceRunning = false;
      this.timers.setTask(false);
      this.onCallServiceEnd();
    },
  });

  readonly modules = {
    ExpoNotificationsEmitter: this.pushed,
    ExpoNotificationPermissionsModule: {
      getPermissionsAsync: async () => ({ status: "granted", granted: true }),
    },
    ExpoNotificationPresenter: { getPresentedNotificationsAsync: async () => [] },
    ExpoBadgeModule: { setBadgeCountAsync: async () => true },
    TuviNotifications: this.follower,
  };
}
