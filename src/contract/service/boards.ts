/** Boards of tickets: units of work that people and bots create, move and comment on. */
import { z } from "zod";
import { Id } from "../base/records";
import { text } from "../base/text";

export const TICKET_STATUSES = ["todo", "doing", "review", "blocked", "done", "closed"] as const;
export const TicketStatusSchema = z.enum(TICKET_STATUSES);
export type TicketStatus = z.infer<typeof TicketStatusSchema>;

/** Lowest first. */
export const TICKET_PRIORITIES = ["low", "normal", "high", "urgent"] as const;
export const TicketPrioritySchema = z.enum(TICKET_PRIORITIES);

export const TICKET_TITLE_MAX_LENGTH = 200;
export const TICKET_DESCRIPTION_MAX_LENGTH = 20_000;
export const TICKET_COMMENT_MAX_LENGTH = 10_000;
/**
 * 2147483647, the largest signed 32-bit integer. parseTicketRef still accepts this number and
 * answers null for the next one.
 */
const LARGEST_TICKET_NUMBER = 2 ** 31 - 1;

export const BoardSchema = z.object({
  id: Id,
  spaceId: Id,
  name: z.string(),
  ticketPrefix: z.string(),
  createdAt: z.string(),
  updatedAt: z.string(),
});

export const TicketSchema = z.object({
  id: Id,
  boardId: Id,
  spaceId: Id,
  number: z.int().min(1),
  /** How users and bots name the ticket: the board's prefix and the ticket's number. */
  ref: z.string(),
  title: z.string(),
  description: z.string().nullable(),
  status: TicketStatusSchema,
  priority: TicketPrioritySchema,
  assigneeBotId: Id.nullable(),
  createdByBotId: Id.nullable(),
  createdByUserId: Id.nullable(),
  createdAt: z.string(),
  updatedAt: z.string(),
  completedAt: z.string().nullable(),
});

export const TicketCommentSchema = z.object({
  id: Id,
  ticketId: Id,
  body: z.string(),
  authorBotId: Id.nullable(),
  authorUserId: Id.nullable(),
  authorName: z.string().nullable(),
  createdAt: z.string(),
  updatedAt: z.string(),
});

/** Something on the boards of a space changed: clients reload what it names. */
export const BoardEventSchema = z.object({
  spaceId: Id,
  boardId: Id.optional(),
  ticketId: Id.optional(),
  createdAt: z.string(),
});

const PREFIX_RULE = "Prefix must start with a letter and contain only letters and digits";

/**
 * The prefix is trimmed before it is matched, so " DEV " passes as "DEV". One letter and up to 11
 * more characters make 12 at most; a 13th gets the same message as a wrong first character. Case
 * is kept as typed. The closing check refuses {} but lets both fields come together.
 */
export const RenameBoardInput = z
  .object({
    name: text({ trim: true, min: 1, max: 80 }).optional(),
    ticketPrefix: z
      .string()
      .trim()
      .regex(/^[A-Za-z][A-Za-z0-9]{0,11}$/, { error: PREFIX_RULE })
      .optional(),
  })
  .refine((input) => input.name !== undefined || input.ticketPrefix !== undefined, {
    error: "Provide a name or ticketPrefix",
  });

/**
 * Each filter may be left out, so {} is a valid input.
 */
export const ListTicketsInput = z.object({
  boardId: Id.optional(),
  status: TicketStatusSchema.optional(),
  assigneeBotId: Id.optional(),
  q: text({ trim: true, max: 200 }).optional(),
});
export const ListTicketsOutput = z.object({ tickets: z.array(TicketSchema) });

/**
 * Compares two yes-or-no answers, which must differ. With neither field both are true, with both
 * fields both are false, and either way the input is refused.
 */
export const GetTicketInput = z
  .object({ id: Id.optional(), ref: text({ trim: true, min: 1, max: 120 }).optional() })
  .refine((input) => (input.id === undefined) !== (input.ref === undefined), {
    error: "Provide exactly one of id or ref",
  });

const Title = text({ trim: true, min: 1, max: TICKET_TITLE_MAX_LENGTH });
/**
 * Unlike the title, it asks for neither trimming nor a least length.
 */
const Description = text({ max: TICKET_DESCRIPTION_MAX_LENGTH });

/**
 * A missing priority is filled in as "normal", so code that reads the parsed input finds one set.
 * The assignee is required here, though an update may leave it out.
 */
export const CreateTicketInput = z.object({
  boardId: Id.optional(),
  title: Title,
  description: Description.optional(),
  priority: TicketPrioritySchema.default("normal"),
  assigneeBotId: Id,
});

/** What is absent stays as it is. */
export const UpdateTicketInput = z.object({
  id: Id,
  title: Title.optional(),
  description: Description.nullish(),
  priority: TicketPrioritySchema.nullish(),
  status: TicketStatusSchema.optional(),
  assigneeBotId: Id.optional(),
});

export const MoveTicketInput = z.object({ id: Id, status: TicketStatusSchema });

export const CommentTicketInput = z.object({
  ticketId: Id,
  body: text({ trim: true, min: 1, max: TICKET_COMMENT_MAX_LENGTH }),
});

/**
 * Takes any string, so a status that isn't in the list simply counts as not completed.
 */
export const isTicketCompletedStatus = (status: string): boolean =>
  status === "done" || status === "closed";

/**
 * Joins the prefix as it stands. parseTicketRef reads the result back in capitals: "dev" and 12
 * give "dev-12", which is read as DEV and 12.
 */
export const ticketRef = (prefix: string, number: number): string => `${prefix}-${number}`;

/** Reads "dev-12" as typed by anyone. With a prefix given, only references to that board count. */
export function parseTicketRef(
  written: string,
  expectedPrefix?: string,
): { prefix: string; number: number } | null {
  // The pattern covers the whole trimmed text and wants a first digit from 1 to 9, so "DEV-0",
  // "DEV-012" and "DEV-1-2" fail. exec then gives null, and the empty list in its place leaves
  // both parts undefined.
  const [, letters, digits] = /^([A-Za-z][A-Za-z0-9]*)-([1-9][0-9]*)$/.exec(written.trim()) ?? [];
  // Both groups are needed for a match, so testing one is enough: past this line digits is set as
  // well.
  if (letters === undefined) return null;
  const prefix = letters.toUpperCase();
  const number = Number(digits);
  // Both sides are compared in capitals and without outer blanks, so " dev " accepts "DEV-12". The
  // test is for undefined and not for emptiness: an empty prefix turns down each reference.
  const isOther = expectedPrefix !== undefined && expectedPrefix.trim().toUpperCase() !== prefix;
  // A very long row of digits loses precision in Number or becomes Infinity, but stays above the
  // limit and still gives null.
  return isOther || number > LARGEST_TICKET_NUMBER ? null : { prefix, number };
}
