/** Neighbours often have zones of different names and the same time. One that nobody knows counts as the same. */
export function isSameTime(...zones: [string, string]): boolean {
  if (zones[0] === zones[1]) return true;
  const now = new Date();
  try {
    const [one, other] = zones.map((timeZone) => now.toLocaleString("en", { timeZone }));
    return one === other;
  } catch {
    return true;
  }
}
