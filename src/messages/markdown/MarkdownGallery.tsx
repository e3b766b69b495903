/** Every element of Markdown at once, to be looked at. For the gallery of the development build. */
import { useEffect, useState } from "react";
import { Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { tokensForAppearance } from "@/ui/tokens/tokens";
import { ChatMarkdown } from "./ChatMarkdown";
import { LinkifiedText } from "./LinkifiedText";

const ELEMENTS = `# Heading 1
## Heading 2
### Heading 3
#### Heading 4

Some **bold**, *italic*, ***both***, ~~struck~~ and \`inline code\` text.
The next line of the same paragraph, long enough to wrap on a phone.

- A bullet with \`code\`
- Another one, whose text is long enough to need a second line on a phone
  - A bullet within
    1. A number within
- The last

9. Nine
10. Ten
11. Eleven has a second paragraph.

    Here it is.

> A quote with **bold** text.
>
> - and a list

---

Links: https://www.example.com/docs/getting-started/?a=b, [with **its own** words](https://example.com),
[mail](mailto:ana@example.com), ana@example.com and [one that goes nowhere](javascript:x).

![A chart](https://images.example/chart.png "Sales of the year")

[![Build](https://images.example/badge.png)](https://example.com/build)

\`\`\`ts
// The last ten runs, newest first
export async function latest(limit = 10): Promise<Run[]> {
  const runs = await load("runs", { limit });

  return runs.filter((run) => run.status !== "failed" && run.finishedAt > Date.now() - 86_400_000);
}
\`\`\`

    indented code

\`\`\`diff
@@ -1 +1 @@
-const a = 1;
+const a = 2;
\`\`\`

| Model | Seconds | Remarks |
|-------|--------:|:-------:|
| small | 1.5 | fast |
| large | 12 | A long remark that takes several lines, because no column grows for ever |

| a | b |
|---|---|
| 1 | two |

שלום, this line begins in Hebrew.

- שלום עולם
`;

const PLAIN_TEXT = "Look at https://example.com/a and write to ana@example.com";

const PIECE = 3;
const PIECE_MS = 30;

export function MarkdownGallery({ colorScheme }: { colorScheme: "light" | "dark" }) {
  const palette = tokensForAppearance(colorScheme);
  const [length, setLength] = useState(ELEMENTS.length);
  const isStreaming = length < ELEMENTS.length;
  useEffect(() => {
    if (!isStreaming) return;
    const timer = setTimeout(() => setLength(length + PIECE), PIECE_MS);
    return () => clearTimeout(timer);
  }, [isStreaming, length]);
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      style={{ backgroundColor: palette.background }}
      contentContainerStyle={styles.page}
    >
      <Pressable accessibilityRole="button" onPress={() => setLength(0)}>
        <Text style={{ color: palette.link }}>Stream it</Text>
      </Pressable>
      <View style={[styles.bubble, { backgroundColor: palette.muted }]}>
        <ChatMarkdown streaming={isStreaming} palette={palette} colorScheme={colorScheme}>
          {ELEMENTS.slice(0, length)}
        </ChatMarkdown>
      </View>
      <View style={[styles.bubble, { backgroundColor: palette.chatUser }]}>
        <LinkifiedText
          color={palette.chatUserForeground}
          linkColor={palette.chatUserForeground}
          palette={palette}
        >
          {PLAIN_TEXT}
        </LinkifiedText>
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { padding: 16, gap: 12 },
  bubble: { borderRadius: 18, paddingHorizontal: 14, paddingVertical: 10 },
});
