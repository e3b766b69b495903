/** The mark of a fence, and what stands behind it. */
const FENCE = /^ {0,3}(`{3,}|~{3,})(.*)$/;

/** Ends the code block that a text leaves open, so that text behind it stays outside. */
export function closeUnterminatedFence(text: string): string {
  let open = "";
  for (const line of text.split("\n")) {
    const [, mark = "", rest = ""] = FENCE.exec(line) ?? [];
    if (!open) open = mark;
    else if (mark.startsWith(open) && rest.trim() === "") open = "";
  }
  return open ? `${text}\n${open}` : text;
}
