import * as Application from "expo-application";
import { Platform } from "react-native";

/** What is installed here. A value that the device doesn't tell is null. */
export type AppInfo = {
  applicationId: string | null;
  version: string | null;
  build: string | null;
  /** The version of Android, as its interfaces are numbered: 36 is Android 16. */
  androidApiLevel: number | null;
};

export const appInfo: AppInfo = {
  applicationId: Application.applicationId,
  version: Application.nativeApplicationVersion,
  build: Application.nativeBuildVersion,
  androidApiLevel: typeof Platform.Version === "number" ? Platform.Version : null,
};
