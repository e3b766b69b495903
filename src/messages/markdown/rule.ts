/** How a kind of node is drawn. */
import type { ReactNode } from "react";
import type { TextStyle } from "react-native";
import type { ColorScheme } from "./contexts";
import type { MarkdownNode } from "./nodes";
import type { MarkdownStyles } from "./styles";

/** Where a node stands, and what it takes from there. */
export interface Place {
  /** Nearest first. */
  parents: readonly MarkdownNode[];
  /** The place of the node among its siblings, from 0. */
  index: number;
  styles: MarkdownStyles;
  /** The look of the text around it. */
  inherited: TextStyle;
  colorScheme: ColorScheme;
  /** The text grows here. */
  hasCursor: boolean;
}

export type Rule = (node: MarkdownNode, children: ReactNode, place: Place) => ReactNode;

export const enclosingLink = ({ parents }: Place) =>
  parents.find(({ type }) => type === "link" || type === "blocklink");
