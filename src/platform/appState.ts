import { AppState as NativeAppState } from "react-native";

/** Whether the user is looking at the app. "inactive" is the moment between the two others. */
export type AppActivity = "active" | "inactive" | "background";

export type AppState = {
  current: () => AppActivity;
  /** Calls the listener at each change; gives the function that ends it. */
  subscribe: (listener: (state: AppActivity) => void) => () => void;
};

/** The system also knows "unknown" and "extension", which this app never sees while it runs. */
const known = (state: string | null): AppActivity =>
  state === "background" || state === "inactive" ? state : "active";

export const appState: AppState = {
  current: () => known(NativeAppState.currentState),
  subscribe: (listener) => {
    const subscription = NativeAppState.addEventListener("change", (state) =>
      listener(known(state)),
    );
    return () => subscription.remove();
  },
};
