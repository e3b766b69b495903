/** The short name of a tool server, made from what people call it. */
export function deriveMcpSlug(name: string): string {
  const slug = name
    .trim()
    .toLowerCase()
    .replace(/[^a-z0-9_-]+/g, "-")
    .replace(/^[_-]+/, "");
  return withoutTrailingDashes(slug).slice(0, 64) || `mcp-${Date.now()}`;
}

/** Without a pattern: one that ends in `-+$` takes ever longer for long rows of dashes. */
function withoutTrailingDashes(text: string): string {
  let end = text.length;
  while (text[end - 1] === "-") end -= 1;
  return text.slice(0, end);
}
