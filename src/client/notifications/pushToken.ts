/** Tells the server where this device can be reached while the app is closed. */
import { notifications } from "@/platform/notifications";
import { rpc } from "../rpc/rpc";
import { mayNotify } from "./liveNotifications";

export async function registerPushToken(): Promise<void> {
  if (!(await mayNotify())) return;
  const projectId = notifications.pushProjectId();
  if (!projectId) return;
  try {
    const token = await notifications.pushToken(projectId);
    if (token) await rpc("notifications/registerPush", { token });
  } catch {}
}

export async function unregisterPushToken(): Promise<void> {
  await rpc("notifications/unregisterPush").catch(() => {});
}
