/** Draws the reply that a bench hands over, and says how long that took. */
import { useState } from "react";
import { flushSync } from "react-dom";
import { View } from "react-native";
import { ChatMarkdown } from "@/messages/markdown/ChatMarkdown";

export type DrawReply = (text: string, copy: number) => number;

export default function Reply() {
  const [reply, setReply] = useState({ text: "", copy: 0 });
  const drawReply: DrawReply = (text, copy) => {
    const start = performance.now();
    flushSync(() => setReply({ text, copy }));
    // Asking for a height makes the browser lay out what has changed.
    document.body.getBoundingClientRect();
    return performance.now() - start;
  };
  Object.assign(globalThis, { drawReply });
  return (
    <View>
      <ChatMarkdown key={reply.copy} streaming>
        {reply.text}
      </ChatMarkdown>
    </View>
  );
}
