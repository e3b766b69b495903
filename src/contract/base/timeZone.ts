/** Names of time zones, as the zone database of the platform knows them. */

/** Offsets such as +03:00 are no names, though some platforms take them for one. */
export function isValidTimeZone(name: string): boolean {
  if (name.startsWith("+") || name.startsWith("-")) return false;
  try {
    new Intl.DateTimeFormat("en", { timeZone: name });
    return true;
  } catch {
    return false;
  }
}
