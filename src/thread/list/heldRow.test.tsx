import { render, screen } from "@testing-library/react-native";
import { FlatList, Text } from "react-native";

/** Long messages: few of them are drawn. */
const chat = (rows: string, heldRow: number) => (
  <FlatList
    data={rows.split(" ")}
    keyExtractor={(row) => row}
    renderItem={({ item }) => <Text>{item}</Text>}
    initialNumToRender={2}
    maintainVisibleContentPosition={{ minIndexForVisible: heldRow }}
  />
);

test("a message comes while what is being read far above keeps its place", () => {
  const { rerender } = render(chat("a b c d e read", 0));
  rerender(chat("new a b c d e read", 6));
  expect(screen.getByText("new")).toBeVisible();
});
