/** What differs between the engines that run the app's code. */
export type ScriptEngine = {
  /** It tells local times as in the zone in which it began, wherever the device is by now. */
  keepsTimeZone: boolean;
};

export const scriptEngine: ScriptEngine = { keepsTimeZone: true };
