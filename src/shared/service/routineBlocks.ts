/** Routines that ride along in a message, and what a bot is told when its instructions change. */

interface Routine {
  name: string;
  prompt: string;
}

export const inboundRoutineBlock = ({ name, prompt }: Routine): string =>
  `Run routine "${name}":\n${prompt.trim()}`;

/** The prompts of the blocks with which a message begins. */
export function inboundRoutinePrompts(text: string, routines: readonly Routine[]): string[] {
  // Longest first: one prompt can begin with all of another.
  const blocks = routines
    .map((routine) => ({
      block: `${inboundRoutineBlock(routine)}\n`,
      prompt: routine.prompt.trim(),
    }))
    .sort((a, b) => b.block.length - a.block.length);
  const prompts: string[] = [];
  let at = 0;
  for (;;) {
    const found = blocks.find(({ block }) => text.startsWith(block, at));
    if (!found) return prompts;
    prompts.push(found.prompt);
    at += found.block.length;
  }
}

export function instructionUpdateDiff(before: string, after: string, header: string): string {
  const marked = (text: string, mark: string) => text.split("\n").map((line) => `${mark} ${line}`);
  return [header, "", ...marked(before, "-"), ...marked(after, "+")].join("\n");
}
