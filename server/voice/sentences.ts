/** All that this server understands when it is spoken to. README.md names them, too. */
const SENTENCES = [
  "hello",
  "yes",
  "no",
  "stop",
  "wait a second",
  "how are you",
  "what is the plan for today",
  "when is my next meeting",
  "remind me tomorrow",
  "tell me a long story",
  "ask me something",
  "in the morning",
  "thank you goodbye",
  "goodbye",
  "hang up",
];

/** "Switch to Nora" works with the name of any bot that is one word. */
export function knownSentences(botNames: readonly string[]): string[] {
  const names = botNames.map((name) => name.toLowerCase()).filter((name) => /^[a-z]+$/.test(name));
  return [...SENTENCES, ...new Set(names.map((name) => `switch to ${name}`))];
}
