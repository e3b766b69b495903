import { getEventIteratorSchemaDetails, isContractProcedure } from "@orpc/contract";
import { appContract } from "./appContract";

type Found = [path: string, isStream: boolean];

function proceduresIn(group: object, prefix = ""): Found[] {
  return Object.entries(group).flatMap(([name, entry]): Found[] => {
    if (!isContractProcedure(entry)) return proceduresIn(entry, `${prefix}${name}/`);
    const isStream = getEventIteratorSchemaDetails(entry["~orpc"].outputSchema) !== undefined;
    return [[prefix + name, isStream]];
  });
}

test("two procedures stream", () => {
  const procedures = proceduresIn(appContract);
  expect(procedures.filter(([, isStream]) => isStream).map(([path]) => path)).toEqual([
    "threads/subscribe",
    "boards/subscribe",
  ]);
});
