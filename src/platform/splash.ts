import * as SplashScreen from "expo-splash-screen";

/** The picture that covers the app until its first screen is ready. */
export type Splash = { hold: () => Promise<void>; hide: () => Promise<void> };

export const splash: Splash = {
  hold: async () => {
    await SplashScreen.preventAutoHideAsync();
  },
  hide: () => SplashScreen.hideAsync(),
};
