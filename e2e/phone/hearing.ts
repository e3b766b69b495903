/** Where a screen reader stops on the screen, in its order, and what somebody who can't see would miss there. */
import type { View } from "./device/views";

interface Stop {
  view: View;
  name: string;
  role: string;
  canPress: boolean;
}

/** The roles whose views have a state that has to be heard. */
const CHOICES = ["radio", "tab", "checkbox", "switch", "menuitemradio"];
const ICON = /[\uE000-\uF8FF\u{F0000}-\u{10FFFF}]/u;

const isField = ({ name }: View) => name.includes("TextInput");
const isText = ({ name }: View) => /Text$|Paragraph/.test(name);
const isSkipped = ({ props }: View) => props.importantForAccessibility === "no";
const isSilent = ({ props }: View) => props.importantForAccessibility === "no-hide-descendants";

const isStop = (view: View) =>
  !isSkipped(view) &&
  (view.props.accessible === true ||
    (Boolean(view.props.onClick) && view.props.accessible !== false) ||
    /TextInput|Switch|Slider/.test(view.name));

/** Of a view without a label, the texts in it are read, but not those with a stop of their own. */
function wordsIn(view: View, isOuter = true): string[] {
  const { accessibilityLabel, text } = view.props;
  if (isSilent(view) || (!isOuter && isStop(view))) return [];
  if (accessibilityLabel) return [accessibilityLabel];
  if (typeof text === "string" && !(isText(view) && isSkipped(view))) return [text];
  if (isText(view) && isSkipped(view)) return [];
  const words = view.children.flatMap((child) => wordsIn(child, false));
  // A text may consist of several pieces.
  return isText(view) ? [words.join("")] : words;
}

/** Takes the views with all that they stand in, the nearest first. */
export function stopsAmong(paths: readonly View[][]): Stop[] {
  return paths.flatMap(([view, ...around]) => {
    if (!view || [view, ...around].some(isSilent) || around.some(isStop)) return [];
    const isRead = isText(view) && !isSkipped(view) && !around.some(isText);
    if (!isStop(view) && !isRead) return [];
    const { role, accessibilityRole, accessibilityValue, onClick } = view.props;
    const { text: value } = (accessibilityValue ?? {}) as { text?: string };
    const name = [...wordsIn(view), value].filter(Boolean).join(", ").trim();
    if (!isStop(view) && !name) return [];
    return [
      { view, name, role: String(role ?? accessibilityRole ?? ""), canPress: Boolean(onClick) },
    ];
  });
}

function faultOf({ view, name, role, canPress }: Stop, before: Stop | undefined) {
  const { accessibilityLabel, accessibilityState = {} } = view.props;
  const states = Object.entries(accessibilityState as object).filter(([, value]) => value != null);
  if (isField(view)) return accessibilityLabel ? undefined : "a field without a label";
  if (canPress && !name) return "nothing is said";
  if (canPress && !role) return "nobody learns that it can be pressed";
  if (ICON.test(name)) return "an icon is read as a letter";
  if (name && before?.name === name && before.role === role) return "said twice";
  if (!canPress && name.length > 2 && before?.canPress && before.name.split(", ").includes(name)) {
    return `said again after “${before.name}”`;
  }
  const hasState = states.some(([state]) => state === "selected" || state === "checked");
  return CHOICES.includes(role) && !hasState ? "nobody learns whether it is chosen" : undefined;
}

export function hearingFaults(paths: readonly View[][]): string[] {
  const stops = stopsAmong(paths);
  return stops.flatMap((stop, at) => {
    const fault = faultOf(stop, stops[at - 1]);
    return fault ? [`${stop.role} “${stop.name}”: ${fault}`] : [];
  });
}
