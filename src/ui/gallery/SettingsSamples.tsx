import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { CopyButton } from "../controls/CopyButton";
import { CountBadge } from "../controls/CountBadge";
import { type HeaderRow, HeaderRowsEditor } from "../controls/HeaderRowsEditor";
import { NativeActionButton } from "../controls/NativeActionButton";
import { NativeSymbol } from "../controls/NativeSymbol";
import {
  SettingsGroup,
  SettingsHeading,
  SettingsInputRow,
  SettingsRow,
  SettingsSwitch,
} from "../controls/SettingsGroup";
import { Section } from "./Section";

const nothing = () => {};

export function SettingsSamples() {
  const [on, setOn] = useState(true);
  const [rows, setRows] = useState<HeaderRow[]>([{ name: "X-Team", value: "" }]);
  return (
    <Section title="Settings">
      <SettingsGroup label="Account" footer="Everybody in your spaces sees this name.">
        <SettingsRow
          title="Ada Lovelace"
          detail="ada@example.com"
          prominent
          chevron="right"
          onPress={nothing}
        />
        <SettingsRow title="Name" value="Ada" chevron="right" onPress={nothing} />
        <SettingsRow
          title="Two-step verification"
          value="Needs your attention before you can sign in"
          valueTone="warning"
          chevron="right"
          onPress={nothing}
        />
        <SettingsRow title="Model" value="Automatic" chevron="down" onPress={nothing} />
        <SettingsRow
          title="Address"
          value="tuvi.test"
          control={<CopyButton label="Copy" copy={async () => {}} />}
        />
      </SettingsGroup>
      <View style={styles.headed}>
        <SettingsHeading label="Notifications">
          <NativeActionButton label="Silence all" prominence="quiet" size="compact" />
        </SettingsHeading>
        <SettingsGroup>
          <SettingsSwitch label="Messages" value={on} onChange={setOn} />
          <SettingsSwitch
            label="Sounds"
            detail="Plays while a bot is working and when it has finished."
            value={!on}
            onChange={(off) => setOn(!off)}
          />
          <SettingsSwitch label="Not on this device" value={false} disabled onChange={nothing} />
        </SettingsGroup>
      </View>
      <SettingsGroup label="More">
        <SettingsInputRow accessibilityLabel="Nickname" placeholder="Nickname" />
        <SettingsRow
          title="Add a device"
          tinted
          leading={<NativeSymbol android="add" />}
          onPress={nothing}
        />
        <SettingsRow title="Storage" value="1.2 GB" />
        <SettingsRow
          title="Alerts"
          trailing={<CountBadge count={2} label="2 new alerts" />}
          chevron="right"
          onPress={nothing}
        />
        <SettingsRow title="Export" dimmed disabled chevron="right" onPress={nothing} />
        <SettingsRow title="Sign out" destructive onPress={nothing} />
      </SettingsGroup>
      <HeaderRowsEditor rows={rows} onChange={setRows} />
    </Section>
  );
}

const styles = StyleSheet.create({ headed: { gap: 7 } });
