import { render, screen } from "@testing-library/react-native";
import { Text, View } from "react-native";
import { fontScale } from "@/platform/fontScale";
import { SettingsGroup, SettingsRow } from "./SettingsGroup";

test("a group without rows leaves no caption behind", () => {
  const { toJSON } = render(
    <SettingsGroup label="Devices" footer="Signed in on these.">
      {[]}
      {false}
    </SettingsGroup>,
  );
  expect(toJSON()).toBeNull();
});

test.each([
  [1.34, false],
  [1.35, true],
])("with text at %d, a value standing under its title is %s", (scale, isStacked) => {
  jest.spyOn(fontScale, "current").mockReturnValue(scale);
  render(
    <SettingsRow
      title="Name"
      value="Ada"
      trailing={<View testID="trailing" />}
      leading={<Text>1</Text>}
    />,
  );
  const parentOf = (text: string) => screen.getByText(text).parent?.parent;
  expect(parentOf("Ada") === parentOf("Name")).toBe(isStacked);
  expect(screen.getByTestId("trailing")).toBeTruthy();
});
