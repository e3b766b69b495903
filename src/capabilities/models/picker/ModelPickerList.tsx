/** Models under the names of their providers. It can be searched, and opens at the selected one. */
import { memo, type ReactElement, useEffect, useMemo, useRef, useState } from "react";
import { FlatList, Pressable, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/useI18n";
import { announce } from "@/platform/announce";
import type { ModelChoice } from "@/shared/models/modelChoices";
import { Checkmark, Chevron } from "@/ui/controls/NativeSymbol";
import { SearchField } from "@/ui/controls/SearchField";
import { column } from "@/ui/layout/column";
import { useSideInsets } from "@/ui/layout/useSplitView";
import { useTextScale } from "@/ui/theme/useTextScale";
import { androidRipple, native, useMobileTokens, useThemedStyles } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { type ChoiceRow, type PickerRow, pickerRows, ROW_PADDING } from "./pickerRows";
import { TextOnlyMark } from "./TextOnlyMark";

interface Props {
  choices: readonly ModelChoice[] | undefined;
  /** Stands there until the choices are known, and says why where they can't be. */
  waiting: ReactElement;
  connectChoices?: readonly ModelChoice[];
  selectedKey: string;
  onSelect: (choice: ModelChoice) => void;
}

const MARGIN = 16;
const NONE: readonly ModelChoice[] = [];

export function ModelPickerList(props: Props) {
  const { choices, waiting, connectChoices = NONE, selectedKey, onSelect } = props;
  const { t } = useI18n();
  const { background } = useMobileTokens();
  const { bottom } = useSafeAreaInsets();
  const [query, setQuery] = useState("");
  const [size, setSize] = useState({ width: 0, height: 0 });
  const width = Math.min(size.width, column.maxWidth) - 2 * MARGIN;
  const fontScale = useTextScale();
  const rows = useMemo(() => {
    const layout = { width, fontScale };
    return choices ? pickerRows(choices, connectChoices, query, layout) : [];
  }, [choices, connectChoices, query, width, fontScale]);

  const list = useRef<FlatList<PickerRow>>(null);
  /** From then on the list stays where the user has it. */
  const isPlaced = useRef(false);
  const showSelected = () => {
    if (isPlaced.current || !choices || size.height === 0) return;
    isPlaced.current = true;
    const row = rows.find((row) => row.kind === "choice" && row.choice.key === selectedKey);
    if (row && row.offset + row.height > size.height) {
      const offset = row.offset - (size.height - row.height) / 2;
      list.current?.scrollToOffset({ offset, animated: false });
    }
  };
  const hasSelected = choices?.some(({ key }) => key === selectedKey) || undefined;
  const isEmpty = choices !== undefined && rows.length === 0;
  const message = t("No matching models");
  useEffect(() => {
    if (isEmpty) announce(message);
  }, [isEmpty, message]);

  return (
    <View style={[styles.page, { backgroundColor: background }, useSideInsets()]}>
      <View style={[styles.column, styles.search]}>
        <SearchField
          label={t("Search")}
          value={query}
          onChange={(text) => {
            isPlaced.current = true;
            list.current?.scrollToOffset({ offset: 0, animated: false });
            setQuery(text);
          }}
        />
      </View>
      <View style={styles.list} onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)}>
        {size.width > 0 && (
          <FlatList
            ref={list}
            data={rows}
            keyExtractor={({ key }) => key}
            getItemLayout={(_, index) => {
              const { offset = 0, height = 0 } = rows[index] ?? {};
              return { index, offset, length: height };
            }}
            renderItem={({ item }) =>
              item.kind === "heading" ? (
                <Heading text={item.heading} height={item.height} />
              ) : (
                <Row
                  row={item}
                  isSelected={hasSelected && item.choice.key === selectedKey}
                  onSelect={onSelect}
                />
              )
            }
            ListEmptyComponent={choices ? <Empty message={message} /> : waiting}
            onContentSizeChange={showSelected}
            onScrollBeginDrag={() => {
              isPlaced.current = true;
            }}
            keyboardDismissMode="on-drag"
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={[styles.column, styles.rows, { paddingBottom: bottom + 32 }]}
          />
        )}
      </View>
    </View>
  );
}

function Empty({ message }: { message: string }) {
  const { mutedForeground } = useMobileTokens();
  return (
    <Text style={[typeScale.secondary, styles.empty, { color: mutedForeground }]}>{message}</Text>
  );
}

function Heading({ text, height }: { text: string; height: number }) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={[styles.heading, { height }]}>
      {text !== "" && (
        <Text accessibilityRole="header" numberOfLines={1} style={styles.headingText}>
          {text}
        </Text>
      )}
    </View>
  );
}

interface RowProps {
  row: ChoiceRow;
  /** Undefined where a press leads on, and nothing stays chosen. */
  isSelected: boolean | undefined;
  onSelect: (choice: ModelChoice) => void;
}

const Row = memo(function Row({ row, isSelected, onSelect }: RowProps) {
  const { choice, title, titleLines, isConnect, isFirst, isLast, height } = row;
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const isTextOnly = choice.images === false;
  const isOption = isSelected !== undefined && !isConnect;
  return (
    <View style={[styles.row, { height }, isFirst && styles.first, isLast && styles.last]}>
      {!isFirst && <View style={styles.separator} />}
      <Pressable
        accessibilityRole={isOption ? "radio" : "button"}
        accessibilityLabel={choice.label}
        accessibilityHint={isTextOnly ? t("Can't read images") : undefined}
        aria-checked={isOption ? isSelected : undefined}
        android_ripple={androidRipple()}
        onPress={() => onSelect(choice)}
        style={styles.pressable}
      >
        <View style={styles.texts}>
          <Text numberOfLines={titleLines} style={styles.title}>
            {title}
          </Text>
          {choice.detail ? (
            <Text numberOfLines={1} style={styles.detail}>
              {choice.detail}
            </Text>
          ) : null}
        </View>
        {isConnect && <Text style={styles.value}>{t("Connect")}</Text>}
        {isTextOnly && <TextOnlyMark />}
        {isSelected && <Checkmark />}
        {isConnect && <Chevron />}
      </Pressable>
    </View>
  );
});

const styles = StyleSheet.create({
  page: { flex: 1 },
  column: { ...column, paddingHorizontal: MARGIN },
  search: { paddingTop: 16, paddingBottom: 8 },
  list: { flex: 1 },
  rows: { flexGrow: 1 },
  empty: { textAlign: "center" },
});

const createStyles = () =>
  StyleSheet.create({
    heading: { justifyContent: "flex-end", paddingBottom: 7, paddingStart: 16 },
    headingText: { color: native.secondaryLabel, ...typeScale.caption },
    row: { backgroundColor: native.groupedCell, overflow: "hidden" },
    first: { borderTopStartRadius: 16, borderTopEndRadius: 16 },
    last: { borderBottomStartRadius: 16, borderBottomEndRadius: 16 },
    separator: {
      position: "absolute",
      top: 0,
      start: 16,
      end: 0,
      height: Math.min(1, 2 * StyleSheet.hairlineWidth),
      backgroundColor: native.separator,
    },
    pressable: {
      flex: 1,
      flexDirection: "row",
      alignItems: "center",
      gap: 12,
      paddingHorizontal: 16,
      paddingVertical: ROW_PADDING,
    },
    texts: { flex: 1 },
    title: { color: native.label, ...typeScale.body },
    detail: { color: native.secondaryLabel, ...typeScale.caption },
    value: { color: native.secondaryLabel, ...typeScale.body },
  });
