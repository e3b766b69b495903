import { TIME_ZONE_ALIASES } from "./timeZoneAliases";

const canonicalNames = new Map(
  Object.entries(TIME_ZONE_ALIASES).flatMap(([name, aliases]) =>
    aliases.split(" ").map((alias) => [alias, name] as const),
  ),
);

const currentName = (zone: string) => canonicalNames.get(zone) ?? zone;

const known = new Map<string, string>();

/** One name for each time zone, so that Asia/Calcutta and Asia/Kolkata compare equal. */
export function canonicalTimeZone(zone: string): string {
  // A phone takes long to ask the platform, and each row of a list wants to know.
  const name = known.get(zone) ?? platformName(zone);
  known.set(zone, name);
  return name;
}

function platformName(zone: string): string {
  const timeZone = currentName(zone);
  try {
    // The platform also mends the letter case. It may answer with an older name of its own.
    return currentName(new Intl.DateTimeFormat("en-US", { timeZone }).resolvedOptions().timeZone);
  } catch {
    return timeZone;
  }
}
