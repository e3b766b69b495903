/** Tells the server where this device can be reached while the app is closed. */
import { notifications } from "@/platform/notifications";
import { rpc } from "../rpc/rpc";
import { mayNotify } from "./liveNotifications";

export async function registerPushToken(): Promise<void> {
  if (!(await mayNotify())) return;
  try {
    const projectId = notifications.pushProjectId();
    const token = projectId && (await notifications.pushToken(projectId));
    if (token) await rpc("notifications/registerPush", { token });
  } catch {}
}

export async function unregisterPushToken(): Promise<void> {
  await rpc("notifications/unregisterPush").catch(() => {});
}
