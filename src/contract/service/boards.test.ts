/*
 * Fixes how a typed ticket reference is read, with null for one that doesn't count, and which
 * complaints the board inputs raise. The second table compares the whole list of messages, so an
 * extra issue fails a case just as a missing one does.
 */
import { GetTicketInput, parseTicketRef, RenameBoardInput } from "./boards";

// The third column is the board asked for: undefined accepts any prefix, while an empty one is
// still compared and matches none.
test.each([
  ["typed in small letters", " dev-12 ", undefined, { prefix: "DEV", number: 12 }],
  ["of the board asked for", "DEV-12", " dev ", { prefix: "DEV", number: 12 }],
  ["of another board", "DEV-12", "OPS", null],
  ["of a board without a name", "DEV-12", "", null],
  ["with the largest number", "A1-2147483647", undefined, { prefix: "A1", number: 2147483647 }],
  ["with a larger number", "A1-2147483648", undefined, null],
  ["with a leading zero", "DEV-012", undefined, null],
  ["with blanks inside", "DEV - 12", undefined, null],
  ["with a second hyphen", "DEV-1-2", undefined, null],
  ["that begins with a digit", "1D-2", undefined, null],
])("reads a ticket's reference %s", (_, written, prefix, ticket) => {
  expect(parseTicketRef(written, prefix)).toEqual(ticket);
});

/**
 * The module doesn't export its wording, so a change there must be repeated here.
 */
const PREFIX = "Prefix must start with a letter and contain only letters and digits";

test.each([
  ["a board renamed to nothing", RenameBoardInput, {}, ["Provide a name or ticketPrefix"]],
  ["a prefix of 13 letters", RenameBoardInput, { ticketPrefix: "a".repeat(13) }, [PREFIX]],
  ["a prefix that begins with a digit", RenameBoardInput, { ticketPrefix: "1a" }, [PREFIX]],
  ["a prefix within its blanks", RenameBoardInput, { ticketPrefix: " DEV " }, []],
  [
    "a ticket named twice",
    GetTicketInput,
    { id: "t", ref: "DEV-1" },
    ["Provide exactly one of id or ref"],
  ],
])("%s", (_, schema, input, complaints) => {
  // A successful parse has no error, which gives the empty list that a valid input expects.
  const issues = schema.safeParse(input).error?.issues ?? [];
  expect(issues.map((issue) => issue.message)).toEqual(complaints);
});
