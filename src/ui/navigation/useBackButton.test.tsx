import { router, Stack } from "expo-router";
import { act, renderRouter, screen } from "expo-router/testing-library";
import { useState } from "react";
import { DeviceEventEmitter, Text } from "react-native";
import { useBackButton } from "./useBackButton";

function Apps() {
  const [isOpen, setOpen] = useState(false);
  useBackButton(isOpen, () => setOpen(false));
  return <Text onPress={() => setOpen(true)}>{isOpen ? "One app" : "All apps"}</Text>;
}

const step = (take: () => void) =>
  act(async () => {
    take();
    await jest.advanceTimersByTimeAsync(100);
  });
const goBack = () => step(() => DeviceEventEmitter.emit("hardwareBackPress"));

test("the back button leaves the screen in front, then what is open inside, then the screen", async () => {
  const app = renderRouter({
    _layout: () => <Stack />,
    index: () => <Text>Home</Text>,
    integrations: Apps,
    plugin: () => <Text>Plugin</Text>,
  });
  await step(() => router.push("/integrations"));
  await step(() => screen.getByText("All apps").props.onPress());
  await step(() => router.push("/plugin"));

  await goBack();
  expect(app.getPathname()).toBe("/integrations");
  expect(screen.getByText("One app")).toBeTruthy();
  await goBack();
  expect(screen.getByText("All apps")).toBeTruthy();
  await goBack();
  expect(app.getPathname()).toBe("/");
});
