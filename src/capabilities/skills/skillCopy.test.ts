import { buildSkillMd, parseSkillMd } from "@/shared/skills/skillMd";
import { renamedSkill } from "./skillCopy";

const skill = { description: "Looks back", body: "name: stays\n\nRead the notes." };

test.each(["research", "Notes: daily", "true", 'The "big" one', "#1"])(
  "a copy of %j is only called otherwise",
  (name) => {
    const copy = renamedSkill(buildSkillMd({ ...skill, name }), `${name}-copia`);
    expect(parseSkillMd(copy)).toMatchObject({ ...skill, name: `${name}-copia` });
  },
);
