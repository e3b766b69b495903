/** What a credential may be sent as: the header or the user name that goes with it. */

/** Headers by which a request says where it comes from and how it is to be read. */
const UNSUPPORTED_HEADERS = new Set([
  "host",
  "connection",
  "content-length",
  "content-type",
  "transfer-encoding",
  "te",
  "trailer",
  "upgrade",
  "cookie",
  "origin",
  "referer",
  "accept",
]);

export const HEADER_NAME_PATTERN = /^[A-Za-z0-9`!#$%&'*+.^_|~-]*$/;

export function isCredentialHeader(name: string): boolean {
  const key = name.toLowerCase();
  return !UNSUPPORTED_HEADERS.has(key) && !/^(proxy|sec)-|forwarded/.test(key);
}

export const BASIC_USERNAME_PATTERN = /^[^:\r\n]*$/;
