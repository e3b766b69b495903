/**
 * Where the app begins. What reports a failure is ready before anything else can fail, and the
 * router, with every screen behind it, is loaded last: an `import` would run it first.
 */

import { secureStorage } from "@/platform/secureStorage";
import { sendJob } from "@/platform/sendJob";
import { installMobileEarlyErrorReporting } from "./client/monitoring/earlyErrors";
import { startMobileMonitoring } from "./client/monitoring/sessionMonitoring";
import { startMobileStartupWatchdog } from "./client/monitoring/startupWatchdog";

installMobileEarlyErrorReporting(secureStorage);
startMobileStartupWatchdog();
startMobileMonitoring();
sendJob.register(async () => (await import("./shell/startUp")).sendWithoutScreens());
require("expo-router/entry");
