/** Text grows with the device's text size, and lists rearrange when it gets large. */
import { type ComponentType, createElement } from "react";
import * as controls from "react-native";
import { useWindowDimensions } from "react-native";
import { MAX_FONT_SCALE } from "../tokens/tokens";

export const stacksAtTextScale = (fontScale: number) => fontScale >= 1.35;

export const useStackedSettings = () => stacksAtTextScale(useWindowDimensions().fontScale);

const MARKER = "tuvi.cappedText";

type Control = ComponentType<{ maxFontSizeMultiplier?: number | null }>;

/**
 * Caps the size of every text that sets no cap of its own, also in libraries: the controls
 * themselves are replaced, once, before the first screen is drawn.
 */
export function capTextScaling(module: object = controls) {
  const { Text, TextInput } = module as { Text: Control; TextInput: Control };
  if (MARKER in Text) return;
  define(module, "Text", Object.assign(capped(Text), { [MARKER]: true }));
  define(module, "TextInput", Object.assign(capped(TextInput), statics(TextInput)));
}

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

const define = (module: object, name: string, value: unknown) =>
  Object.defineProperty(module, name, { value, enumerable: true, configurable: true });
