/** A changeable copy of a skill that comes with the app. */
import { formatYamlLine } from "@/shared/skills/simpleYaml";

/** Tried in this order, as long as the name is taken. */
export const SKILL_COPY_SUFFIXES = ["-copia", "-copia-2", "-copia-3"];

/** The name with all its lines: a long one, or one with a colon, may stand below its key. */
const NAME = /^name:.*(?:\n[ \t]+.*)*/m;

export const renamedSkill = (content: string, name: string) =>
  content.replace(NAME, () => formatYamlLine("name", name));
