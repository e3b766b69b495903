/*
 * Opens a page inside `OwnSpace`, covers it with a second screen, selects another space meanwhile
 * and goes back. The page logs the selected space whenever its focus effect runs.
 */
import { router, Stack, useFocusEffect } from "expo-router";
import { act, renderRouter, screen } from "expo-router/testing-library";
import { useCallback, useState } from "react";
import { Text } from "react-native";
import { selectedSpaceId, setSelectedSpace } from "@/client/server/selectedSpace";
import { OwnSpace } from "./OwnSpace";

let visits = 0;
const asked: (string | null)[] = [];

function Page() {
  // The initializer runs once per mount, so a page that was thrown away and built anew would read
  // "Visit 2".
  const [visit] = useState(() => {
    visits += 1;
    return visits;
  });
  useFocusEffect(useCallback(() => void asked.push(selectedSpaceId()), []));
  return <Text>Visit {visit}</Text>;
}

test("a page that is returned to asks the server in its own space, and has kept what it held", async () => {
  const settle = () => act(() => jest.advanceTimersByTimeAsync(100));
  setSelectedSpace("home");
  renderRouter({
    _layout: () => <Stack />,
    index: () => (
      <OwnSpace>
        <Page />
      </OwnSpace>
    ),
    thread: () => <Text>Chat</Text>,
  });
  await settle();
  act(() => router.push("/thread"));
  await settle();
  // The page is out of focus here, so the mismatch of "home" and "studio" puts it to rest before
  // the way back.
  act(() => void setSelectedSpace("studio"));
  act(() => router.back());
  await settle();
  expect(asked).toEqual(["home", "home"]);
  expect(screen.getByText("Visit 1")).toBeVisible();
});
