/** Checks request headers. Apart from `customHeaders`, which the app's start needs without any schema. */
import { z } from "zod";
import {
  allowedModelHeaderName,
  allowedServerHeaderName,
  areFewAndDistinct,
  type CustomHeaders,
  HEADER_NAME,
  HEADER_NAME_MAX_LENGTH,
  HEADER_VALUE,
  HEADER_VALUE_MAX_LENGTH,
  headerMap,
  INVALID_HEADERS,
} from "./customHeaders";
import { text } from "./text";

const HeaderName = text({ max: HEADER_NAME_MAX_LENGTH }).regex(HEADER_NAME);
const HeaderValue = text({ max: HEADER_VALUE_MAX_LENGTH }).regex(HEADER_VALUE);

/** Names come out trimmed, and are counted before that, when a map still holds all of them. */
export const ModelHeadersSchema = z
  .record(HeaderName, HeaderValue)
  .refine((headers) => Object.keys(headers).every(allowedModelHeaderName), INVALID_HEADERS)
  .refine((headers) => areFewAndDistinct(Object.keys(headers)), INVALID_HEADERS)
  .transform((headers) => headerMap(Object.entries(headers)));

export const ServerHeadersSchema = ModelHeadersSchema.refine(
  (headers) => Object.keys(headers).every(allowedServerHeaderName),
  INVALID_HEADERS,
);

/** Names stay as they were typed. */
export const ModelHeaderRowsSchema = z
  .array(
    z.strictObject({
      name: HeaderName.refine(allowedModelHeaderName, INVALID_HEADERS),
      value: HeaderValue,
    }),
  )
  .refine((rows) => areFewAndDistinct(rows.map(({ name }) => name)), INVALID_HEADERS);

export function parseModelHeaders(value: unknown): CustomHeaders {
  const { data } = ModelHeadersSchema.safeParse(value);
  if (!data) throw new Error(INVALID_HEADERS);
  return data;
}
