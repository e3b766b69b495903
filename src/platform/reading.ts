import { requireOptionalNativeModule } from "expo";
import { AccessibilityInfo, type FlatList, findNodeHandle } from "react-native";
import { appState } from "./appState";

/** Null in a build without this module. */
const native = requireOptionalNativeModule<{
  isContrastRaised: () => boolean;
  readAsSeen: (tag: number) => Promise<void>;
}>("TuviReading");

const turnOrder = async (tag: number) => native?.readAsSeen(tag);

/** Screen readers otherwise read an inverted list from its end to its beginning. */
export function readAsSeen(list: FlatList | null) {
  const tag = findNodeHandle(list?.getNativeScrollRef() ?? null);
  if (tag !== null) turnOrder(tag).catch(() => {});
}

let isHeard = false;
const setHeard = (isOn: boolean) => {
  isHeard = isOn;
};
AccessibilityInfo.isScreenReaderEnabled().then(setHeard, () => {});
AccessibilityInfo.addEventListener("screenReaderChanged", setHeard);

/** Whether a screen reader tells what stands there, also what is scrolled out of sight. */
export const isReadAloud = () => isHeard;

/** Whether the user has asked the device for more contrast. */
export type Contrast = {
  isRaised: () => boolean;
  /** Calls the listener when that may have changed. */
  subscribe: (listener: () => void) => () => void;
};

const askForContrast = () => native?.isContrastRaised() === true;
let isRaised = askForContrast();

export const contrast: Contrast = {
  isRaised: () => isRaised,
  // Whoever changes it leaves the app for that.
  subscribe: (listener) =>
    appState.subscribe((activity) => {
      if (activity !== "active") return;
      isRaised = askForContrast();
      listener();
    }),
};
