/*
 * Renders the menu with one shared set of actions and checks what it reports to its caller. The
 * draw helper collects opening, closing and chosen entries in a single list, so the tests can
 * compare their order as well as their number. Presses go by the visible text, as a person would
 * find it.
 */
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { createRef } from "react";
import { Pressable, Text, View } from "react-native";
import { MenuView } from "./MenuView";
import type { MenuAction, MenuHandle, MenuViewProps } from "./menuActions";

/** Tests have no font for icons. */
jest.mock("@expo/vector-icons/Ionicons", () => "i");

/**
 * One entry for each case: with an id, disabled, hidden, with a submenu, and a group shown inline.
 * "Copy" and "Move up" have no id, so their titles stand in for it.
 */
const actions: MenuAction[] = [
  { id: "edit", title: "Edit" },
  { title: "Copy", attributes: { disabled: true } },
  { title: "Secret", attributes: { hidden: true } },
  { title: "Thinking", subactions: [{ id: "level:high", title: "High" }] },
  { title: "Order", displayInline: true, subactions: [{ title: "Move up" }] },
];

const words = (
  <View>
    <Text>Menu</Text>
  </View>
);

/**
 * The given props come after the defaults, so a test can replace any of them, though a replaced
 * callback no longer writes to told.
 */
function draw(props: Partial<MenuViewProps> = {}) {
  const told: string[] = [];
  const ref = createRef<MenuHandle>();
  render(
    <MenuView
      ref={ref}
      actions={actions}
      onOpenMenu={() => told.push("open")}
      onCloseMenu={() => told.push("close")}
      onPressAction={({ nativeEvent }) => told.push(nativeEvent.event)}
      {...props}
    >
      {props.children ?? words}
    </MenuView>,
  );
  return { told, show: () => act(() => ref.current?.show()) };
}

/**
 * Waits for the text to appear, since an entry isn't there until the menu has opened.
 */
const press = async (text: string) => fireEvent.click(await screen.findByText(text));

test.each([
  ["an entry reports its id", ["Edit"], "edit"],
  ["an entry without one reports its title", ["Move up"], "Move up"],
  ["an entry of a submenu reports its own", ["Thinking", "High"], "level:high"],
])("%s, and the menu closes", async (_, presses, id) => {
  const { told } = draw();
  // The first press opens the menu. For "Thinking" and then "High" the list is open, level:high,
  // close: entering a submenu reports nothing.
  for (const text of ["Menu", ...presses]) await press(text);
  expect(told).toEqual(["open", id, "close"]);
  await waitFor(() => expect(screen.queryByRole("menu")).toBeNull());
});

test("opens once, and offers nothing hidden or disabled", async () => {
  const { told, show } = draw();
  show();
  show();
  await press("Copy");
  await press("Order");
  // A single "open" covers three things: the second show, the disabled entry and the heading of
  // the inline group all report nothing.
  expect(told).toEqual(["open"]);
  expect(screen.queryByText("Secret")).toBeNull();
  expect(screen.getByRole("heading").textContent).toBe("Order");
});

test("a button that does something of its own opens its menu by a long press", async () => {
  const onPress = jest.fn();
  const { told } = draw({
    shouldOpenOnLongPress: true,
    children: (
      <Pressable onPress={onPress}>
        <Text>Menu</Text>
      </Pressable>
    ),
  });
  await press("Menu");
  // A short press reaches the button's own handler and leaves the menu shut.
  expect([onPress.mock.calls.length, told]).toEqual([1, []]);
  // The button is pressed and not released, so the wait below lasts until the press counts as a
  // long one.
  fireEvent.mouseDown(screen.getByText("Menu"), { buttons: 1 });
  await waitFor(() => expect(told).toEqual(["open"]));
});
