/**
 * Text with limits that count UTF-16 units, as the service and its stored records do.
 * The schema library's own `.min`, `.max` and `.length` count code points: never use them on text.
 */
import { z } from "zod";

export interface TextLimits {
  min?: number;
  max?: number;
  /** White space at both ends is dropped before the limits are tested, and stays dropped. */
  trim?: boolean;
  /** Replaces the library's own wording when a limit is broken. */
  message?: string;
}

export function text({ min, max, trim, message }: TextLimits): z.ZodString {
  const base = trim ? z.string().trim() : z.string();
  return base.check((payload) => {
    const input = payload.value;
    // A broken limit keeps no later rule from being tested: every one that fails is reported.
    const said = { continue: true, ...(message === undefined ? {} : { message }) };
    if (min !== undefined && input.length < min) {
      const minimum = { origin: "string", minimum: min, inclusive: true } as const;
      payload.issues.push({ code: "too_small", ...minimum, ...said, input });
    }
    if (max !== undefined && input.length > max) {
      const maximum = { origin: "string", maximum: max, inclusive: true } as const;
      payload.issues.push({ code: "too_big", ...maximum, ...said, input });
    }
  });
}
