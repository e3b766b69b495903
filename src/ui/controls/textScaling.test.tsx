import type { ComponentProps, ComponentType } from "react";
import { MAX_FONT_SCALE } from "../tokens/tokens";
import { capTextScaling, stacksAtTextScale } from "./textScaling";

type Control = ComponentType<{ maxFontSizeMultiplier?: number }>;

test("every text is capped once, unless it brings its own cap", () => {
  const Text: Control = () => null;
  const TextInput: Control = Object.assign(() => null, { State: { focused: 1 } });
  const controls = { Text, TextInput };
  capTextScaling(controls);
  const capped = controls.Text;
  capTextScaling(controls);
  expect(controls.Text).toBe(capped);
  const capOf = (control: unknown, props: ComponentProps<Control>) =>
    (control as (props: object) => { props: object })(props).props;
  expect(capOf(controls.Text, {})).toEqual({ maxFontSizeMultiplier: MAX_FONT_SCALE });
  expect(capOf(controls.TextInput, { maxFontSizeMultiplier: 1 })).toEqual({
    maxFontSizeMultiplier: 1,
  });
  expect(controls.TextInput).toHaveProperty("State.focused", 1);
});

test("a text field is edited in its place, also on a phone on its side", () => {
  type Drawn = (props: object) => { type: Drawn; props: object };
  const nothing = () => null as unknown;
  const controls = { Text: nothing, TextInput: nothing };
  capTextScaling(controls);
  const { type, props } = (controls.TextInput as Drawn)({});
  expect(type(props).props).toHaveProperty("disableFullscreenUI", true);
});

test("lists rearrange from a third larger text on", () => {
  expect([1.34, 1.35].map(stacksAtTextScale)).toEqual([false, true]);
});
