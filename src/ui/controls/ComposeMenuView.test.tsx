import { fireEvent, render, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import ComposeMenuView from "./ComposeMenuView";

jest.mock("@expo/ui/jetpack-compose", () => {
  const Part = ({ children }: { children: React.ReactNode }) => children;
  const DropdownMenu = Object.assign(Part, { Trigger: Part, Items: () => null });
  return { Host: Part, RNHostView: Part, DropdownMenu };
});

/** Android lets what stands in a menu be as wide as it likes, also wider than the screen. */
test.each([
  ["a row is as wide as its place", true, 380],
  ["a button keeps its own width", false, undefined],
])("%s", (_, isRow, width) => {
  const { toJSON } = render(
    <ComposeMenuView testID="menu" isRow={isRow} actions={[{ title: "Remove" }]}>
      <Text>site.example</Text>
    </ComposeMenuView>,
  );
  const layout = { width: 380 };
  fireEvent(screen.getByTestId("menu"), "layout", { nativeEvent: { layout } });
  expect(toJSON()).toMatchObject({ children: [{ props: { style: { width } } }] });
});
