import type { ScriptEngine } from "./scriptEngine";

export const scriptEngine: ScriptEngine = { keepsTimeZone: false };
