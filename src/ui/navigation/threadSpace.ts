/** How a chat that a notification opened finds its way into the space that holds it. */

export type ThreadSpaceRequest =
  { action: "show" } | { action: "unavailable" } | { action: "switch"; spaceId: string };

export type RouteParam = string | readonly RouteParam[] | undefined;

/** A parameter that was given once, without blanks around it. */
export function singleRouteParam(param: RouteParam): string | undefined {
  if (typeof param === "string") return param.trim() || undefined;
  return param?.length === 1 ? singleRouteParam(param[0]) : undefined;
}

/** Lets the stack hold each chat only once. */
export function threadRouteId(
  name: string,
  params: Readonly<Record<string, unknown>> | undefined,
): string | undefined {
  const id = params?.groupId ?? params?.botId;
  return typeof id === "string" && id ? JSON.stringify([name, id]) : undefined;
}

export function threadSpaceRequest(
  param: RouteParam,
  activeSpaceId: string | null,
): ThreadSpaceRequest {
  if (param === undefined) return { action: "show" };
  const spaceId = singleRouteParam(param);
  if (spaceId === undefined) return { action: "unavailable" };
  return spaceId === activeSpaceId ? { action: "show" } : { action: "switch", spaceId };
}

/** Somebody may have selected yet another space while this switch was under way. */
export const threadSpaceSwitchResult = (
  target: string,
  succeeded: boolean,
  selectedSpaceId: string | null,
): "ready" | "failed" => (succeeded && selectedSpaceId === target ? "ready" : "failed");

export interface ThreadRouteFocus {
  focused: boolean;
  /** The focus that has been acted on. */
  appliedFocus: boolean;
  /** The space in which the chat is shown. */
  activeSpaceId: string | null;
  /** The space that is selected now. */
  liveSpaceId: string | null;
  switchFailed: boolean;
}

/** A chat that comes back to the front goes on in the space that is selected by now. */
export function threadRouteSpaceOnFocus(state: ThreadRouteFocus): ThreadRouteFocus {
  if (state.focused === state.appliedFocus) return state;
  if (!state.focused) return { ...state, appliedFocus: false };
  return { ...state, appliedFocus: true, activeSpaceId: state.liveSpaceId, switchFailed: false };
}
