/** The colours of code: One Dark and One Light, with those made stronger that were hard to read. */
import type { TextStyle } from "react-native";
import type { ColorScheme } from "./contexts";
import type { CodeKind } from "./highlightCode";

export type CodeTheme = Record<CodeKind | "plain", TextStyle>;

export const codeThemes: Record<ColorScheme, CodeTheme> = {
  dark: {
    plain: { color: "#ABB2BF" },
    comment: { color: "#99A0AC", fontStyle: "italic" },
    string: { color: "#98C379" },
    keyword: { color: "#CF87E4" },
    constant: { color: "#D19A66" },
    function: { color: "#61AFEF" },
    type: { color: "#E5C07B" },
    name: { color: "#E8838B" },
    added: { color: "#98C379" },
    removed: { color: "#E8838B" },
  },
  light: {
    plain: { color: "#383A42" },
    comment: { color: "#5E616B", fontStyle: "italic" },
    string: { color: "#346B34" },
    keyword: { color: "#A626A4" },
    constant: { color: "#7A5300" },
    function: { color: "#2857BD" },
    type: { color: "#7A5300" },
    name: { color: "#B03022" },
    added: { color: "#346B34" },
    removed: { color: "#B03022" },
  },
};
