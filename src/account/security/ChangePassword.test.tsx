import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { changePassword } from "@/client/auth/changePassword";
import { activateUiLocale } from "@/i18n/activeLocale";
import { ChangePassword } from "./ChangePassword";

jest.mock("@/client/auth/changePassword", () => ({ changePassword: jest.fn() }));
jest.mock("react-native-safe-area-context", () => ({ useSafeAreaInsets: () => ({ bottom: 0 }) }));
jest.mock("expo-router", () => ({ router: { canGoBack: () => true, back() {} } }));

beforeAll(() => activateUiLocale("en"));

const type = (field: string, text: string) =>
  fireEvent.changeText(screen.getByLabelText(field), text);
const save = () => fireEvent.press(screen.getByRole("button", { name: "Change password" }));

test("fields that are filled at once all count, and only a true repetition is sent", async () => {
  jest.mocked(changePassword).mockRejectedValue(new Error("Invalid password"));
  render(<ChangePassword />);
  act(() => {
    type("Current password", "old-secret");
    type("New password", "new-secret");
    type("Confirm password", "new-secret ");
  });
  save();
  expect(screen.getByRole("alert")).toHaveTextContent("Passwords do not match");
  expect(changePassword).not.toHaveBeenCalled();

  type("Confirm password", "new-secret");
  await act(async () => save());
  expect(jest.mocked(changePassword).mock.calls).toEqual([["old-secret", "new-secret"]]);
  expect(screen.getByRole("alert")).toHaveTextContent("Invalid password");
  expect(screen.getByLabelText("Current password")).toHaveProp("value", "old-secret");
});
