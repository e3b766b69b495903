/**
 * Whether one text follows from the other by a key. Where more comes at once, the phone has filled it
 * in or pasted it, and does so for whoever holds the phone.
 */
export function isKeyPress(before: string, after: string): boolean {
  const [old, now] = [[...before], [...after]];
  const isSame = (at: number) => old.at(at) === now.at(at);
  const shorter = Math.min(old.length, now.length);
  let start = 0;
  while (start < shorter && isSame(start)) start += 1;
  let end = 0;
  while (end < shorter - start && isSame(-1 - end)) end += 1;
  return now.length - start - end <= 1;
}
