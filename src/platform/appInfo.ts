import * as Application from "expo-application";
import { Platform } from "react-native";

/** What is installed here. A value that the device doesn't tell is null. */
export type AppInfo = {
  applicationId: string | null;
  version: string | null;
  build: string | null;
  /** When the package was made. */
  builtAt: Date | null;
  /** The version of Android, as its interfaces are numbered: 36 is Android 16. */
  androidApiLevel: number | null;
};

/** Packages are numbered by the minute in which they were made (`scripts/release/receiveUpdates`). */
const MINUTE = 60_000;
const build = Number(Application.nativeBuildVersion);

export const appInfo: AppInfo = {
  applicationId: Application.applicationId,
  version: Application.nativeApplicationVersion,
  build: Application.nativeBuildVersion,
  builtAt: build ? new Date(build * MINUTE) : null,
  androidApiLevel: typeof Platform.Version === "number" ? Platform.Version : null,
};
