/*
 * Renders a small stack whose middle screen has an inner view, and leaves it by the device's
 * button, by the header's arrow and by the router. The first two close the inner view before the
 * screen goes, while the router's own way back isn't held up.
 */
import { router, Stack, useNavigation } from "expo-router";
import { act, renderRouter, screen } from "expo-router/testing-library";
import { useState } from "react";
import { DeviceEventEmitter, Text } from "react-native";
import { useBackButton } from "./useBackButton";

let arrow = () => {};

function Apps() {
  // An action from the screen's own navigation carries its route key as source, which the hook
  // compares. This stands in for the header's arrow.
  arrow = useNavigation().goBack;
  const [isOpen, setOpen] = useState(false);
  useBackButton(isOpen, () => setOpen(false));
  return <Text onPress={() => setOpen(true)}>{isOpen ? "One app" : "All apps"}</Text>;
}

const step = (take: () => void) =>
  act(async () => {
    take();
    await jest.advanceTimersByTimeAsync(100);
  });
const button = () => DeviceEventEmitter.emit("hardwareBackPress");

test.each([
  ["back button", () => button()],
  ["header's arrow", () => arrow()],
])("the %s leaves what is open inside a screen, then the screen", async (_, goBack) => {
  const app = renderRouter({
    _layout: () => <Stack />,
    index: () => <Text>Home</Text>,
    integrations: Apps,
    plugin: () => <Text>Plugin</Text>,
  });
  await step(() => router.push("/integrations"));
  await step(() => screen.getByText("All apps").props.onPress());
  await step(() => router.push("/plugin"));

  // The screen behind has lost focus and with it its button listener, so this press removes only
  // the plugin screen.
  await step(button);
  expect(app.getPathname()).toBe("/integrations");
  expect(screen.getByText("One app")).toBeTruthy();
  await step(goBack);
  expect(app.getPathname()).toBe("/integrations");
  expect(screen.getByText("All apps")).toBeTruthy();
  await step(goBack);
  expect(app.getPathname()).toBe("/");
});

test("whatever leads away from elsewhere finds the way free", async () => {
  const app = renderRouter({
    _layout: () => <Stack />,
    index: () => <Text>Home</Text>,
    integrations: Apps,
  });
  await step(() => router.push("/integrations"));
  await step(() => screen.getByText("All apps").props.onPress());
  // The inner view is still open, but this action doesn't name the screen as its source, so the
  // hook lets it pass.
  await step(() => router.back());
  expect(app.getPathname()).toBe("/");
});
