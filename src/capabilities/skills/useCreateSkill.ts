import { useRef } from "react";
import { rpc } from "@/client/rpc/rpc";
import { useMakeOnce } from "@/client/screen/useMakeOnce";
import { parseSkillMd } from "@/shared/skills/skillMd";

/** What makes a skill. The service keeps its text in a form of its own. */
function partsOf(content: string) {
  const skill = parseSkillMd(content);
  if ("error" in skill) return { name: "", text: content };
  const { name, description, body } = skill;
  return { name, text: JSON.stringify([name, description, body.trim()]) };
}

/** Writes a new skill once, though the answer may get lost and the text be changed before another try. */
export function useCreateSkill() {
  const makeOnce = useMakeOnce();
  const tried = useRef(new Set<string>());
  return (content: string) => {
    const { name, text } = partsOf(content);
    tried.current.add(text);
    const find = async () => {
      const made = name && (await rpc("agentSkills/get", { name }).catch(() => undefined));
      if (!made) return undefined;
      const stored = partsOf(made.content).text;
      // Another skill of that name is not ours.
      if (!tried.current.has(stored)) return undefined;
      return stored === text ? made : rpc("agentSkills/update", { skillId: made.id, content });
    };
    return makeOnce("agentSkills/create", { content }, find);
  };
}
