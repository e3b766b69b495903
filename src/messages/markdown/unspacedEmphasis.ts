import type MarkdownIt from "markdown-it";

const UNSPACED = /[\u3040-\u30FF\u3400-\u9FFF\uAC00-\uD7AF]/;

/**
 * Markdown takes a star between punctuation and a letter for no mark of emphasis. Languages without
 * spaces between words need it there: "**注意：**请".
 */
export function readUnspacedEmphasis(parser: MarkdownIt): MarkdownIt {
  parser.inline.State = class extends parser.inline.State {
    override scanDelims(start: number, canSplitWord: boolean) {
      const run = super.scanDelims(start, canSplitWord);
      const before = this.src.charAt(start - 1);
      const after = this.src.charAt(start + run.length);
      if (!canSplitWord || !before.trim() || !after.trim()) return run;
      return {
        ...run,
        can_open: run.can_open || UNSPACED.test(before),
        can_close: run.can_close || UNSPACED.test(after),
      };
    }
  };
  return parser;
}
