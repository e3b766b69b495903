import { useState } from "react";
import { useI18n } from "@/i18n/useI18n";
import { MenuPicker } from "../controls/MenuPicker";
import { MenuView } from "../controls/MenuView";
import type { MenuAction } from "../controls/menuActions";
import { NativeActionButton } from "../controls/NativeActionButton";
import { NativeSegmentedControl } from "../controls/NativeSegmentedControl";
import { NativeSwitch } from "../controls/NativeSwitch";
import { SettingsGroup } from "../controls/SettingsGroup";
import { Samples, Section } from "./Section";

const LEVELS = ["Off", "Low", "Medium", "High"];

const MENU: MenuAction[] = [
  { title: "Preview" },
  { title: "Allow", state: "on" },
  { title: "Block", state: "off" },
  { title: "Thinking", subactions: LEVELS.map((title) => ({ title })) },
  {
    title: "Order",
    displayInline: true,
    subactions: [{ title: "Move up", attributes: { disabled: true } }, { title: "Move down" }],
  },
  { title: "Not to be seen", attributes: { hidden: true } },
  { title: "Remove", attributes: { destructive: true } },
];

export function ChoiceSamples() {
  const { t } = useI18n();
  const [on, setOn] = useState(true);
  const [level, setLevel] = useState("Medium");
  const [chosen, setChosen] = useState("Open a menu");
  const levels = LEVELS.map((key) => ({ key, value: key, label: t(key) }));
  return (
    <Section title="Choices">
      <Samples>
        <NativeSwitch value={on} onValueChange={setOn} accessibilityLabel="On" />
        <NativeSwitch value={!on} onValueChange={(off) => setOn(!off)} accessibilityLabel="Off" />
        <NativeSwitch value onValueChange={setOn} disabled accessibilityLabel="Always on" />
        <NativeSwitch value={false} onValueChange={setOn} disabled accessibilityLabel="Never on" />
      </Samples>
      <NativeSegmentedControl
        accessibilityLabel="Level"
        options={levels}
        value={level}
        onChange={setLevel}
      />
      <NativeSegmentedControl
        accessibilityLabel="Level that can't be changed"
        options={levels.slice(1)}
        value={level}
        onChange={setLevel}
        disabled
      />
      <MenuView actions={MENU} onPressAction={({ nativeEvent }) => setChosen(nativeEvent.event)}>
        <NativeActionButton label={chosen} prominence="secondary" fill={false} />
      </MenuView>
      <SettingsGroup>
        <MenuPicker label="Level" choices={levels} value={level} onChange={setLevel} />
        <MenuPicker
          label="Elsewhere"
          choices={levels}
          value={level}
          onChange={setLevel}
          onPress={() => {}}
        />
      </SettingsGroup>
      <MenuPicker label="Plain" plain choices={levels} value={level} onChange={setLevel} />
    </Section>
  );
}
