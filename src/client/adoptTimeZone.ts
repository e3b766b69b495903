import { deviceTimeZone } from "@/platform/timeZone";
import { isSameTime } from "@/shared/locale/isSameTime";
import { rpc } from "./rpc/rpc";

/**
 * Gives an account without a time zone that of this device. Children are answered only where the
 * service knows what a day and what a night is.
 */
export async function adoptTimeZone(account: { timezone?: string | null }): Promise<void> {
  const timezone = deviceTimeZone();
  if (account.timezone !== null || !timezone) return;
  await rpc("preferences/adoptTimezone", { timezone });
}

/** The time zone of this device, where what is kept goes by another time. */
export function differentTimeZone(kept: string | null | undefined): string | undefined {
  const here = deviceTimeZone();
  return here && kept && !isSameTime(here, kept) ? here : undefined;
}
