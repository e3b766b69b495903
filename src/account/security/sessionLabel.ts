/** What signed in, judged by the user agent that it gave. Newer names contain the older ones. */
const APPS: readonly (readonly [RegExp, string])[] = [
  [/Edg\//, "Edge"],
  [/Firefox\//, "Firefox"],
  [/Chrome\//, "Chrome"],
  [/Safari\//, "Safari"],
  [/okhttp|tuvi|expo/i, "Tuvi"],
];
const SYSTEMS: readonly (readonly [RegExp, string])[] = [
  [/Windows/, "Windows"],
  [/iPhone|iPad|iOS|CFNetwork/, "iOS"],
  [/Android/, "Android"],
  [/Mac OS X/, "macOS"],
  [/Linux/, "Linux"],
];

export function sessionLabel(userAgent: string | null): string | null {
  if (!userAgent) return null;
  const found = [APPS, SYSTEMS].flatMap(
    (names) => names.find(([pattern]) => pattern.test(userAgent))?.[1] ?? [],
  );
  return found.join(" · ") || null;
}
