/*
 * Pins down which memory documents count as empty and that the index alone can't be deleted;
 * emptiness depends on the exact text of a new index.
 */
import { initialBotMemory, isDeletableMemoryDocument, isEmptyBotMemory } from "./memoryIndex";

// The two-line title gives "# Ada\nBo\n\n": its first line feed is at 5, not at length minus two,
// 8, so it counts as written.
test.each([
  ["a new index", "MEMORY.md", initialBotMemory("Ada"), true],
  ["an index with one line feed less", "MEMORY.md", "# Ada\n", false],
  ["an index with one line feed more", "MEMORY.md", "# Ada\n\n\n", false],
  ["an index with foreign line ends", "MEMORY.md", "# Ada\r\n\r\n", false],
  ["an index whose title has two lines", "MEMORY.md", initialBotMemory("Ada\nBo"), false],
  ["another document with only a heading", "notes.md", "# Ada\n\n", false],
  ["any document of blanks", "notes.md", " \n\n ", true],
])("%s", (_, path, content, empty) => {
  expect(isEmptyBotMemory({ path, content })).toBe(empty);
});

test("only the index itself can't be deleted", () => {
  const paths = ["MEMORY.md", "memory.md", "notes/MEMORY.md", " MEMORY.md"];
  expect(paths.filter(isDeletableMemoryDocument)).toEqual(paths.slice(1));
});
