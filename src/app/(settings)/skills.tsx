export { SkillsScreen as default } from "@/capabilities/skills/SkillsScreen";
