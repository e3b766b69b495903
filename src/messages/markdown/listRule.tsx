/** Items of lists: a dot or a number in a column of its own, and the content beside it. */
import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useTextScale } from "@/ui/theme/useTextScale";
import { foreignDirection } from "./foreignDirection";
import { cellPlainText, type MarkdownNode } from "./nodes";
import type { Rule } from "./rule";
import type { MarkdownStyles } from "./styles";

export const listItemRule: Rule = (node, children, { parents, index, styles }) => {
  const list = parents.find(({ type }) => type === "bullet_list" || type === "ordered_list");
  // An item that reads the other way has its marker on the other side.
  const isMirrored = foreignDirection(cellPlainText(node)) !== undefined;
  const marker =
    list?.type === "ordered_list" ? (
      <NumberColumn
        list={list}
        index={index}
        end={node.markup}
        styles={styles}
        isMirrored={isMirrored}
      />
    ) : (
      <Bullet styles={styles} isMirrored={isMirrored} />
    );
  return (
    <View style={[styles.views.item, isMirrored && layout.mirrored]}>
      {marker}
      <View style={styles.views.itemContent}>{children as ReactNode}</View>
    </View>
  );
};

interface MarkerProps {
  styles: MarkdownStyles;
  isMirrored: boolean;
}

/** As high as a line of text, so that the dot stands in the middle of the first. */
const LINE = "\u200B";

function Bullet({ styles: { texts, views }, isMirrored }: MarkerProps) {
  return (
    <View style={[views.bullet, isMirrored ? layout.mirroredDot : layout.dot]} aria-hidden>
      <Text style={texts.body}>{LINE}</Text>
      <View style={views.bulletDot} />
    </View>
  );
}

const DIGIT_WIDTH = 9.6;
const END_WIDTHS: Record<string, number> = { ")": 5.6, ".": 4.1 };
const SHORTEST_COLUMN = 18;

interface NumberProps extends MarkerProps {
  list: MarkdownNode;
  index: number;
  end: string;
}

/** All numbers of a list take the width of the last, so that the texts line up. */
function NumberColumn({ list, index, end, styles, isMirrored }: NumberProps) {
  const scale = useTextScale();
  const start = Number(list.attributes.start ?? 1);
  const digits = String(Math.max(1, start + list.children.length - 1)).length;
  const width = digits * DIGIT_WIDTH + (END_WIDTHS[end] ?? 0);
  const minWidth = Math.max(SHORTEST_COLUMN, Math.ceil(width * scale));
  return (
    <View style={[{ minWidth }, isMirrored ? layout.mirroredNumeral : layout.numeral]}>
      <Text style={styles.texts.listNumber}>{`${start + index}${end}`}</Text>
    </View>
  );
}

const layout = StyleSheet.create({
  mirrored: { flexDirection: "row-reverse" },
  dot: { marginStart: 13, marginEnd: 8 },
  mirroredDot: { marginStart: 8, marginEnd: 13 },
  numeral: { alignItems: "flex-end", marginEnd: 8 },
  mirroredNumeral: { alignItems: "flex-start", marginStart: 8 },
});
