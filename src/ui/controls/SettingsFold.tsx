import { type ReactNode, useState } from "react";
import { SettingsGroup, SettingsRow } from "./SettingsGroup";

/** A row that opens what fewer people need. It stands between the groups, and so does its content. */
export function SettingsFold({ title, children }: { title: string; children: ReactNode }) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <SettingsGroup>
        <SettingsRow
          title={title}
          chevron={isOpen ? "down" : "right"}
          aria-expanded={isOpen}
          onPress={() => setOpen(!isOpen)}
        />
      </SettingsGroup>
      {isOpen && children}
    </>
  );
}
