/** What somebody can do with the phone, as plain records: they can be written down and done again. */

import type { Deed } from "./truth";

export type Step =
  /** Words on what is pressed, and which of those with the same words, counted from the top. */
  | { do: "press"; words: string; nth: number }
  /** As many do whose finger trembles, or who think that nothing happened. */
  | { do: "press twice"; words: string; nth: number }
  /** A choice that is else behind a long press. */
  | { do: "choose"; words: string; nth: number; action: string }
  | { do: "type"; field: string; nth: number; text: string }
  | { do: "submit"; field: string; nth: number }
  | { do: "back" }
  | { do: "arrow" }
  | { do: "away"; ms: number }
  | { do: "kill" }
  | { do: "kill while away" }
  | { do: "network"; state: "up" | "down" | "silent" | "deaf" }
  | { do: "slow"; bytes: number }
  /** The next answers are lost, though the server has carried out what was asked. */
  | { do: "lose"; count: number }
  /** The server, or whoever answers in its place, does this to the next requests. */
  | { do: "fault"; path: string; kind: object; times: number }
  | { do: "wait"; ms: number }
  | { do: "minutes"; count: number }
  /** The phone lies there for so many days. */
  | { do: "days"; count: number }
  | { do: "fly"; zone: string }
  | { do: "full"; isFull: boolean }
  | { do: "link"; to: string }
  | { do: "notice"; chat: string }
  | { do: "notification"; chat: string }
  | { do: "share"; text: string }
  | { do: "file" }
  | { do: "say"; text: string }
  | { do: "size"; width: number; height: number; fontScale: number }
  | { do: "theme"; scheme: "light" | "dark" }
  | { do: "remake" }
  /** The phone is handed to a child. */
  | { do: "child"; name: string }
  /** What another device of the same person does. */
  | { do: "elsewhere"; deed: Deed; chat: string; text: string };

export function wordsOf(step: Step): string {
  const { do: what, ...rest } = step;
  const values = Object.values(rest).map((value) =>
    typeof value === "string" && value.length > 60
      ? `${value.slice(0, 60)}…(${value.length})`
      : value,
  );
  return `${what} ${values.length > 0 ? JSON.stringify(values) : ""}`;
}
