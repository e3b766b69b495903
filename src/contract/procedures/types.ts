/** What each procedure takes and answers, by its path: `ProcedureInput<"threads/send">`. */
import type {
  AnyContractProcedure,
  AnySchema,
  InferSchemaInput,
  InferSchemaOutput,
} from "@orpc/contract";
import type { appContract } from "./appContract";

type AppContract = typeof appContract;

type PathsOf<Group> = {
  [Name in keyof Group & string]: Group[Name] extends AnyContractProcedure
    ? Name
    : `${Name}/${PathsOf<Group[Name]>}`;
}[keyof Group & string];

export type ProcedurePath = PathsOf<AppContract>;

type ProcedureAt<Group, Path extends string> = Path extends `${infer Name}/${infer Rest}`
  ? Name extends keyof Group
    ? ProcedureAt<Group[Name], Rest>
    : never
  : Path extends keyof Group
    ? Group[Path]
    : never;

/** The schema of what a procedure takes or answers. */
type SchemaAt<Path extends ProcedurePath, Side extends "inputSchema" | "outputSchema"> =
  ProcedureAt<AppContract, Path> extends {
    "~orpc": { [Declared in Side]?: infer Schema extends AnySchema };
  }
    ? Schema
    : never;

/** A procedure that takes nothing is sent an empty record. */
export type ProcedureInput<Path extends ProcedurePath> =
  unknown extends InferSchemaInput<SchemaAt<Path, "inputSchema">>
    ? Record<string, never>
    : InferSchemaInput<SchemaAt<Path, "inputSchema">>;

/**
 * The answer as the service sends it: clients don't parse it, so members that have a default may be
 * missing. Of a stream, the events.
 */
export type ProcedureReply<Path extends ProcedurePath> =
  InferSchemaInput<SchemaAt<Path, "outputSchema">> extends infer Reply
    ? Reply extends AsyncIteratorObject<infer Event>
      ? Event
      : Reply
    : never;

/** The input as it reaches the service: checked, trimmed, with its defaults filled in. */
export type ReceivedInput<Path extends ProcedurePath> = InferSchemaOutput<
  SchemaAt<Path, "inputSchema">
>;
