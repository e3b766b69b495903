/** Text grows with the device's text size, and lists rearrange when it gets large. */
import { type ComponentType, createElement, useSyncExternalStore } from "react";
import { fontScale } from "@/platform/fontScale";
import { useTextScale } from "../theme/useTextScale";
import { MAX_FONT_SCALE } from "../tokens/tokens";
import { platformControls } from "./platformControls";

export const stacksAtTextScale = (scale: number) => scale >= 1.35;

const isStacked = () => stacksAtTextScale(fontScale.current());

export const useStackedSettings = () =>
  useSyncExternalStore(fontScale.subscribe, isStacked, isStacked);

/** Where words stand side by side, they soon have no room. */
export const useLargerText = () => useTextScale() > 1.1;

const MARKER = "tuvi.cappedText";

type Control = ComponentType<{
  maxFontSizeMultiplier?: number | null;
  disableFullscreenUI?: boolean;
}>;

/**
 * Caps the size of every text that sets no cap of its own, also in libraries: the controls
 * themselves are replaced, once, before the first screen is drawn.
 */
export function capTextScaling(controls = platformControls) {
  if (!controls) return;
  const { Text, TextInput } = controls as { Text: Control; TextInput: Control };
  if (MARKER in Text) return;
  replace(controls, "Text", Object.assign(capped(Text), { [MARKER]: true }));
  replace(controls, "TextInput", Object.assign(capped(inPlace(TextInput)), statics(TextInput)));
}

/** On a phone on its side, Android would lay a text field of its own over the whole app. */
const inPlace =
  (Input: Control): Control =>
  (props) =>
    createElement(Input, { disableFullscreenUI: true, ...props });

function capped(Original: Control): Control {
  return function CappedText(props) {
    const maxFontSizeMultiplier = props.maxFontSizeMultiplier ?? MAX_FONT_SCALE;
    return createElement(Original, { ...props, maxFontSizeMultiplier });
  };
}

/** Such as the input's way to tell which one has the focus. What makes it a component stays. */
function statics(control: object) {
  const own = new Set(["$$typeof", "render", "displayName", "length", "name", "prototype"]);
  return Object.fromEntries(Object.entries(control).filter(([name]) => !own.has(name)));
}

const replace = (controls: object, name: string, value: unknown) =>
  Object.defineProperty(controls, name, { value, enumerable: true, configurable: true });
