/** The user's own desktop computers, paired with the account. */
import { z } from "zod";
import { text } from "../base/text";

export const USER_DEVICE_PATH = "/api/devices";
export const USER_DEVICE_PAIR_PATH = "/api/devices/pair";
export const USER_DEVICE_CONNECT_PATH = "/api/devices/connect";

/**
 * The platforms are spelled as Node's process.platform gives them; its other values, such as
 * "freebsd", are refused.
 */
export const userDevicePairRequest = z.object({
  name: text({ min: 1, max: 128 }),
  platform: z.enum(["darwin", "win32", "linux"]),
});

/**
 * Parsing drops further keys of a device, so a new field must be added here to reach the reader.
 */
export const userDeviceListSchema = z.object({
  devices: z.array(z.object({ deviceId: z.string(), name: z.string(), connected: z.boolean() })),
});
