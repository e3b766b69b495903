/**
 * Request headers that people add themselves: for a model server, or for a server of their own.
 * Screens edit them as rows; requests carry them as a map.
 */
import { z } from "zod";
import { text } from "./text";

const INVALID = "Invalid custom headers";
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

const HeaderNameSchema = text({ min: 1, max: 256 }).regex(
  /^[ \t]*[A-Za-z0-9`!#$%&'*+.^_|~-]+[ \t]*$/,
);
const HeaderValueSchema = text({ min: 1, max: 1024 }).regex(/^[\x20-\x7e]*$/);

const ModelHeaderRowSchema = z.strictObject({
  name: HeaderNameSchema.refine(allowedModelHeaderName, INVALID),
  value: HeaderValueSchema,
});
export type ModelHeaderRow = z.infer<typeof ModelHeaderRowSchema>;

/** Names stay as they were typed. */
export const ModelHeaderRowsSchema = z
  .array(ModelHeaderRowSchema)
  .refine((rows) => areFewAndDistinct(rows.map((row) => row.name)), INVALID);

/** Names come out trimmed, and are counted before that, when a map still holds all of them. */
export const ModelHeadersSchema = z
  .record(HeaderNameSchema, HeaderValueSchema)
  .refine((headers) => Object.keys(headers).every(allowedModelHeaderName), INVALID)
  .refine((headers) => areFewAndDistinct(Object.keys(headers)), INVALID)
  .transform((headers) => headerMap(Object.entries(headers)));
export type CustomHeaders = z.infer<typeof ModelHeadersSchema>;

export const ServerHeadersSchema = ModelHeadersSchema.refine(
  (headers) => Object.keys(headers).every(allowedServerHeaderName),
  INVALID,
);

export function parseModelHeaders(value: unknown): CustomHeaders {
  return validHeaders(ModelHeadersSchema.safeParse(value));
}

/** Null leaves the headers of a saved connection as they are. */
export function modelHeadersInput(
  rows: readonly ModelHeaderRow[] | null,
): CustomHeaders | undefined {
  if (rows === null) return undefined;
  const valid = validHeaders(ModelHeaderRowsSchema.safeParse(rows));
  return headerMap(valid.map((row) => [row.name, row.value]));
}

export function parseServerHeaders(value: unknown): CustomHeaders | null {
  return ServerHeadersSchema.safeParse(value).data ?? null;
}

/** Rows that were never filled in are left out. */
export function serverHeadersFromRows(rows: readonly ModelHeaderRow[]): CustomHeaders {
  const filled = rows.filter((row) => row.name.trim() || row.value);
  return validHeaders(ServerHeadersSchema.safeParse(modelHeadersInput(filled)));
}

function validHeaders<Headers>(result: z.ZodSafeParseResult<Headers>): Headers {
  if (!result.success) throw new Error(INVALID);
  return result.data;
}

function headerKey(name: string): string {
  return name.trim().toLowerCase();
}

function headerMap(entries: [name: string, value: string][]): Record<string, string> {
  return Object.fromEntries(entries.map(([name, value]) => [name.trim(), value]));
}

function areFewAndDistinct(names: string[]): boolean {
  return names.length <= HEADER_MAX_COUNT && new Set(names.map(headerKey)).size === names.length;
}
