export { SkillScreen as default } from "@/capabilities/skills/SkillScreen";
