/** Whether the server is the hosted service, which brings models and voices of its own. */
import { createStore } from "@/shared/state/store";
import { useStore } from "../screen/useStore";

const hosted = createStore<boolean | undefined>(undefined);

/** Takes what the server says of itself; anything but a yes or a no counts as unknown. */
export const setHostedService = (value: unknown) =>
  hosted.set(typeof value === "boolean" ? value : undefined);

export const isHostedService = () => hosted.get() === true;
export const useHostedService = () => useStore(hosted) === true;

/** Only users of their own server choose models and voices. */
export const isModelSettingsVisible = () => hosted.get() === false;
export const useModelSettingsVisible = () => useStore(hosted) === false;
