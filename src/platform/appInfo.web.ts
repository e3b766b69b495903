import { expo } from "../../app.json";
import type { AppInfo } from "./appInfo";

/** In a browser nothing is installed; the project's own configuration names the app. */
export const appInfo: AppInfo = {
  applicationId: expo.android.package,
  version: expo.version,
  build: null,
  builtAt: null,
  androidApiLevel: null,
};
