/** Checks a presented token in a time that tells nothing about how much of it was right. */

const SCHEME = "bearer ";

export function timingSafeStringEqual(presented: string | undefined, expected: string): boolean {
  const encoder = new TextEncoder();
  const given = encoder.encode(presented ?? "");
  const wanted = encoder.encode(expected);
  if (given.length !== wanted.length) return false;
  const difference = given.reduce((bits, byte, at) => bits | (byte ^ (wanted[at] ?? 0)), 0);
  return difference === 0;
}

export function hasValidBearerToken(header: string | undefined, expected: string): boolean {
  const isBearer = header?.slice(0, SCHEME.length).toLowerCase() === SCHEME;
  const isEqual = timingSafeStringEqual(isBearer ? header?.slice(SCHEME.length) : "", expected);
  return isEqual && expected !== "";
}

/** Compares with every token, also after a match. */
export function hasValidBearerTokenAny(
  header: string | undefined,
  expected: readonly string[],
): boolean {
  return expected.map((token) => hasValidBearerToken(header, token)).includes(true);
}
