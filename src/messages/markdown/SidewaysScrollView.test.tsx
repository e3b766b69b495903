import { fireEvent, render, screen } from "@testing-library/react-native";
import { StyleSheet, Text } from "react-native";
import { SidewaysScrollView } from "./SidewaysScrollView";

test("what grows beyond its first width asks for more", () => {
  render(
    <SidewaysScrollView>
      <Text>co</Text>
    </SidewaysScrollView>,
  );
  const scroller = screen.getByText("co").parent?.parent;
  const width = () => StyleSheet.flatten(screen.root.props.style).width;
  fireEvent(screen.root, "layout", { nativeEvent: { layout: { width: 60 } } });
  fireEvent(scroller as never, "contentSizeChange", 60, 20);
  expect(width()).toBeUndefined();
  fireEvent(scroller as never, "contentSizeChange", 240, 20);
  expect(width()).toBe(240);
});
