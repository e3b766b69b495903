import { act, renderHook } from "@testing-library/react-native";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { selectSpace } from "@/client/server/spaceSelection";
import type { SearchRow } from "./searchRows";
import { useOpenRow } from "./useOpenRow";

const mockReplace = jest.fn();
const mockNavigation = { addListener: () => () => {} };
jest.mock("expo-router", () => ({
  router: { replace: (route: unknown) => mockReplace(route) },
  useNavigation: () => mockNavigation,
  useFocusEffect: jest.requireActual("react").useEffect,
}));

const row = { spaceId: "work", destination: "/thread" } as unknown as SearchRow;

beforeEach(async () => {
  mockReplace.mockReset();
  await selectSpace("home");
});

test("a find opens in its own space, which stays selected although the search has gone", async () => {
  const { result } = renderHook(useOpenRow);
  mockReplace.mockImplementation(() => result.current.leave());
  await act(() => result.current.open(row));
  expect(mockReplace).toHaveBeenCalledWith("/thread");
  expect(selectedSpaceId()).toBe("work");
});

test.each([
  { leaving: "leads back to the space before", meanwhile: undefined, ends: "home" },
  { leaving: "leaves a space chosen meanwhile alone", meanwhile: "third", ends: "third" },
])("closing the search during the switch $leaving", async ({ meanwhile, ends }) => {
  const { result } = renderHook(useOpenRow);
  await act(async () => {
    const opening = result.current.open(row);
    result.current.leave();
    if (meanwhile) await selectSpace(meanwhile);
    await opening;
  });
  expect(mockReplace).not.toHaveBeenCalled();
  expect(selectedSpaceId()).toBe(ends);
});
