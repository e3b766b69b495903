/**
 * Request headers that people add themselves: for a model server, or for a server of their own.
 * Screens edit them as rows; requests carry them as a map.
 */
export const INVALID_HEADERS = "Invalid custom headers";
const HEADER_MAX_COUNT = 8;

const RESERVED_MODEL_HEADERS = new Set([
  "authorization",
  "proxy-authorization",
  "cookie",
  "host",
  "content-length",
  "content-type",
  "transfer-encoding",
  "connection",
  "keep-alive",
  "upgrade",
  "te",
  "trailer",
  "expect",
]);

const RESERVED_SERVER_HEADERS = new Set([
  "origin",
  "referer",
  "cookie2",
  "set-cookie",
  "via",
  "forwarded",
  "x-forwarded-for",
  "x-forwarded-host",
  "x-forwarded-proto",
]);

export function allowedModelHeaderName(name: string): boolean {
  const key = headerKey(name);
  return !RESERVED_MODEL_HEADERS.has(key) && !/^(proxy|sec)-/.test(key);
}

/** Goes beyond the rule for models and doesn't repeat it: a server header has to pass both. */
export function allowedServerHeaderName(name: string): boolean {
  const key = headerKey(name);
  return !RESERVED_SERVER_HEADERS.has(key) && !key.startsWith("x-tuvi-");
}

export const HEADER_NAME = /^[ \t]*[A-Za-z0-9`!#$%&'*+.^_|~-]+[ \t]*$/;
export const HEADER_NAME_MAX_LENGTH = 256;
export const HEADER_VALUE = /^[\x20-\x7e]+$/;
export const HEADER_VALUE_MAX_LENGTH = 1024;

export interface ModelHeaderRow {
  name: string;
  value: string;
}
export type CustomHeaders = Record<string, string>;

const isModelHeader = ({ name, value }: ModelHeaderRow) =>
  HEADER_NAME.test(name) &&
  name.length <= HEADER_NAME_MAX_LENGTH &&
  HEADER_VALUE.test(value) &&
  value.length <= HEADER_VALUE_MAX_LENGTH &&
  allowedModelHeaderName(name);

export const areModelHeaders = (rows: readonly ModelHeaderRow[]): boolean =>
  rows.every(isModelHeader) && areFewAndDistinct(rows.map(({ name }) => name));

/** Null leaves the headers of a saved connection as they are. */
export function modelHeadersInput(
  rows: readonly ModelHeaderRow[] | null,
): CustomHeaders | undefined {
  if (rows === null) return undefined;
  if (!areModelHeaders(rows)) throw new Error(INVALID_HEADERS);
  return headerMap(rows.map(({ name, value }) => [name, value]));
}

export function parseServerHeaders(value: unknown): CustomHeaders | null {
  if (typeof value !== "object" || value === null || Array.isArray(value)) return null;
  const rows = Object.entries(value).map(([name, text]) => ({ name, value: text }));
  const isValid =
    rows.every((row) => typeof row.value === "string" && allowedServerHeaderName(row.name)) &&
    areModelHeaders(rows);
  return isValid ? headerMap(Object.entries(value)) : null;
}

/** Rows that were never filled in are left out. */
export function serverHeadersFromRows(rows: readonly ModelHeaderRow[]): CustomHeaders {
  const filled = rows.filter((row) => row.name.trim() || row.value);
  const headers = parseServerHeaders(modelHeadersInput(filled));
  if (!headers) throw new Error(INVALID_HEADERS);
  return headers;
}

function headerKey(name: string): string {
  return name.trim().toLowerCase();
}

export function headerMap(entries: [name: string, value: string][]): Record<string, string> {
  return Object.fromEntries(entries.map(([name, value]) => [name.trim(), value]));
}

export function areFewAndDistinct(names: string[]): boolean {
  return names.length <= HEADER_MAX_COUNT && new Set(names.map(headerKey)).size === names.length;
}
