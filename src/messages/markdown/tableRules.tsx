/** Tables. A wide one scrolls by itself, and is as high as the columns in view need it to be. */
import { createContext, type ReactNode, useContext, useMemo, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTextScale } from "@/ui/theme/useTextScale";
import { typeScale } from "@/ui/tokens/tokens";
import type { MarkdownNode } from "./nodes";
import type { Rule } from "./rule";
import { SidewaysScrollView } from "./SidewaysScrollView";
import type { MarkdownStyles } from "./styles";
import {
  contentColumnWidths,
  fittedWidths,
  isColumnInView,
  openSides,
  SHORTEST_COLUMN,
  sightOf,
  sum,
  type TableLayout,
} from "./tableLayout";

const TableLayoutContext = createContext<TableLayout>({ widths: [], viewportWidth: 0, scrollX: 0 });

export const tableRule: Rule = (node, children, { styles }) => (
  <TableScrollView table={node} styles={styles}>
    {children}
  </TableScrollView>
);

export const rowRule: Rule = (node, children, { styles, parents: [part, table] }) => {
  const isLast = part?.children.at(-1) === node && table?.children.at(-1) === part;
  return (
    <TableRow styles={styles} isLast={isLast}>
      {children}
    </TableRow>
  );
};

export const cellRule: Rule = (_, children, { styles, index }) => (
  <TableCell styles={styles} column={index}>
    {children}
  </TableCell>
);

interface TableProps {
  table: MarkdownNode;
  styles: MarkdownStyles;
  children: ReactNode;
}

function TableScrollView({ table, styles, children }: TableProps) {
  const [viewportWidth, setViewportWidth] = useState(0);
  const [scrollX, setScrollX] = useState(0);
  const textScale = useTextScale();
  const widths = useMemo(
    () => fittedWidths(contentColumnWidths(table, textScale), viewportWidth),
    [table, textScale, viewportWidth],
  );
  const layout = useMemo(
    () => ({ widths, viewportWidth, scrollX }),
    [widths, viewportWidth, scrollX],
  );
  const { left, right } = openSides(layout);
  return (
    <SidewaysScrollView
      contentWidth={sum(widths)}
      style={[styles.views.table, left && edges.openLeft, right && edges.openRight]}
      onViewportWidth={setViewportWidth}
      onScroll={({ nativeEvent: { contentOffset } }) => {
        // Most scrolling changes nothing but the place.
        const moved = { ...layout, scrollX: contentOffset.x };
        if (sightOf(moved) !== sightOf(layout)) setScrollX(contentOffset.x);
      }}
    >
      <TableLayoutContext value={layout}>{children}</TableLayoutContext>
    </SidewaysScrollView>
  );
}

interface PartProps {
  styles: MarkdownStyles;
  children: ReactNode;
}

function TableRow({ styles, children, isLast }: PartProps & { isLast: boolean }) {
  const width = sum(useContext(TableLayoutContext).widths);
  return <View style={[styles.views.row, { width }, isLast && layout.last]}>{children}</View>;
}

function TableCell({ styles, children, column }: PartProps & { column: number }) {
  const table = useContext(TableLayoutContext);
  const width = table.widths[column] ?? SHORTEST_COLUMN;
  const height = typeScale.caption.lineHeight * useTextScale() + 10;
  // One line: long text that nobody sees must not stretch its row.
  const cut = !isColumnInView(table, column) && { height, overflow: "hidden" as const };
  return <View style={[styles.views.cell, { width }, cut]}>{children}</View>;
}

/** A closed frame would say that there is no more. */
const edges = StyleSheet.create({
  openLeft: { borderLeftWidth: 0, borderTopLeftRadius: 0, borderBottomLeftRadius: 0 },
  openRight: { borderRightWidth: 0, borderTopRightRadius: 0, borderBottomRightRadius: 0 },
});

const layout = StyleSheet.create({
  /** The table has a border of its own. */
  last: { borderBottomWidth: 0 },
});
