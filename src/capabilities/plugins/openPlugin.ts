/**
 * Opens the screen of one plugin. The route names only the source, because anybody can make a link:
 * a trusted name and logo must never stand above somebody else's source. What the app itself knows
 * of the plugins that it lists is kept here.
 */
import { router } from "expo-router";
import type { PluginParams } from "@/shared/plugins/pluginLinks";

const known = new Map<string, PluginParams>();

export function openPlugin(params: PluginParams, { skillsOnly = false } = {}) {
  const { source } = params;
  known.set(source, params);
  router.push({ pathname: "/plugin", params: { source, ...(skillsOnly && { skillsOnly: "1" }) } });
}

export const knownPlugin = (source: string): PluginParams =>
  known.get(source) ?? { source, installedSource: source, name: "" };
