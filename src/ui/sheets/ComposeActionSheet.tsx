/** The sheet of choices as Android draws it. */
import {
  Box,
  Host,
  LazyColumn,
  ListItem,
  ModalBottomSheet,
  type ModalBottomSheetRef,
  Text,
} from "@expo/ui/jetpack-compose";
import {
  background,
  clickable,
  clip,
  defaultMinSize,
  fillMaxWidth,
  padding,
  Shapes,
  selectable,
  size,
} from "@expo/ui/jetpack-compose/modifiers";
import { useEffect, useRef, useSyncExternalStore } from "react";
import { StyleSheet } from "react-native";
import { tokensForAppearance } from "../tokens/tokens";
import {
  dismissMessageActionSheet,
  getMessageActionSheet,
  type MessageActionSheet,
  mountMessageActionSheetHost,
  selectMessageActionSheet,
  subscribeMessageActionSheet,
} from "./messageActionSheet";

/**
 * Draws whatever sheet the store outside React holds, and nothing while it holds none.
 */
export default function ComposeActionSheet() {
  // The empty list runs this once per mount, and what the function returns serves as the cleanup
  // on unmounting.
  useEffect(mountMessageActionSheetHost, []);
  const sheet = useSyncExternalStore(subscribeMessageActionSheet, getMessageActionSheet);
  // There is no key, so a sheet that directly follows another reuses the same `Sheet` instance and
  // its ref.
  return sheet && <Sheet sheet={sheet} />;
}

/**
 * Both ways out hand over the `sheet` object itself along with the choice or dismissal, so the
 * store can tell which sheet is meant. `selected` is compared with `undefined` and not tested for
 * truth: with 0 the first row is ticked and all rows are selectable, while without a value they
 * are plain clickable rows.
 */
function Sheet({ sheet }: { sheet: MessageActionSheet }) {
  const { actions, title, colorScheme, selected } = sheet;
  const ref = useRef<ModalBottomSheetRef>(null);
  // The colours follow the scheme that the sheet brings along, and `Host` gets the same one, so
  // both agree even where the app's theme differs.
  const tokens = tokensForAppearance(colorScheme);
  const { card, foreground, overlay, primary, mutedForeground } = tokens;
  // `index` is the position in `actions`, so rows must be drawn in that order. Hiding is passed as
  // a function, which leaves its timing to the store, and the optional call lets it resolve at
  // once when the native sheet is gone already.
  const choose = (index: number) =>
    void selectMessageActionSheet(sheet, index, async () => ref.current?.hide());
  return (
    <Host
      style={styles.host}
      useViewportSizeMeasurement
      colorScheme={colorScheme}
      seedColor={primary}
    >
      <ModalBottomSheet
        ref={ref}
        skipPartiallyExpanded
        containerColor={card}
        contentColor={foreground}
        scrimColor={overlay}
        onDismissRequest={() => dismissMessageActionSheet(sheet)}
      >
        <ModalBottomSheet.DragHandle>
          <Box modifiers={[padding(0, 16, 0, 16)]}>
            <Box
              modifiers={[size(32, 4), clip(Shapes.RoundedCorner(2)), background(mutedForeground)]}
            />
          </Box>
        </ModalBottomSheet.DragHandle>
        <LazyColumn contentPadding={{ bottom: 24 }} modifiers={[fillMaxWidth()]}>
          {title ? (
            <Text
              color={foreground}
              style={{ typography: "titleMedium" }}
              modifiers={[padding(16, 8, 16, 20)]}
            >
              {title}
            </Text>
          ) : null}
          {actions.map(({ text }, index) => (
            <ListItem
              key={`${index}:${text}`}
              colors={{ containerColor: card, contentColor: foreground }}
              modifiers={[
                fillMaxWidth(),
                defaultMinSize({ minHeight: 56 }),
                selected === undefined
                  ? clickable(() => choose(index))
                  : selectable(index === selected, () => choose(index)),
              ]}
            >
              <ListItem.HeadlineContent>
                <Text style={{ typography: "bodyLarge" }}>{text}</Text>
              </ListItem.HeadlineContent>
              {index === selected && (
                <ListItem.TrailingContent>
                  <Text color={primary} style={{ typography: "bodyLarge" }}>
                    ✓
                  </Text>
                </ListItem.TrailingContent>
              )}
            </ListItem>
          ))}
        </LazyColumn>
      </ModalBottomSheet>
    </Host>
  );
}

/**
 * The host takes no room in the layout around it. The sheet is measured against the viewport
 * instead, as `useViewportSizeMeasurement` asks, or it would have a size of zero to fill.
 */
const styles = StyleSheet.create({ host: { position: "absolute", width: 0, height: 0 } });
