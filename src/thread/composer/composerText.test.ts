import type { ComposerMention } from "@/shared/composer/mentionBindings";
import { ComposerText } from "./composerText";

const nora: ComposerMention = { kind: "bot", id: "b1", name: "Nora" };
const composer = (text = "") =>
  new ComposerText(
    { text, bindings: [] },
    () => [nora],
    () => false,
  );
const caret = (at: number) => ({ start: at, end: at });

/** As Android reports typing: the text first, then the selection. */
function type(written: ComposerText, text: string, at = text.length) {
  written.changeText(text);
  written.changeSelection(caret(at));
}

test("an @ opens the picker, a pick closes it, and it stays closed at that place", () => {
  const written = composer();
  type(written, "Ask @No");
  expect(written.state.mentionQuery?.query).toBe("No");
  written.pickMention(nora);
  expect(written.state.text).toBe("Ask @Nora ");
  expect(written.state.forcedSelection).toEqual(caret(10));
  written.changeSelection(caret(10));
  expect(written.state.mentionQuery).toBeUndefined();
  expect(written.state.bindings).toHaveLength(1);
});

test("deleting into a mention takes it away whole, whichever event comes first", () => {
  for (const order of ["text first", "selection first"]) {
    const written = composer();
    type(written, "@No");
    written.pickMention(nora);
    written.changeSelection(caret(5));
    if (order === "text first") type(written, "@Nor ", 4);
    else {
      written.changeSelection(caret(4));
      written.changeText("@Nor ");
      written.changeSelection(caret(4));
    }
    expect(written.state.text.trim()).toBe("");
    expect(written.state.bindings).toEqual([]);
  }
});

test("a slash at the very beginning asks for skills, until the line ends", () => {
  const written = composer();
  type(written, "/pl");
  expect(written.state.slashQuery).toBe("pl");
  type(written, "/pl\n");
  expect(written.state.slashQuery).toBeUndefined();
  written.clear();
  expect(written.state.text).toBe("");
  written.insert("Shared");
  written.insert("again");
  expect(written.state.text).toBe("Shared\nagain");
});
