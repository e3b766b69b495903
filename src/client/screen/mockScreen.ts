import { createListeners } from "@/shared/state/store";

const turns = createListeners();
let isInFront = true;

/**
 * The screen around a hook, for tests: `jest.mock("expo-router", () => ({ useNavigation: () => mockScreen }))`.
 */
export const mockScreen = {
  isFocused: () => isInFront,
  addListener: (_: "focus" | "blur", listener: () => void) => turns.add(listener),
  /** Another screen covers it, or leaves it. */
  cover(isCovered: boolean) {
    isInFront = !isCovered;
    turns.tell();
  },
};
