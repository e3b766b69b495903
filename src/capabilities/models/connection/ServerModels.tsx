/** The models of a server of one's own: the one that is used, and others that can be. */
import { useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import {
  compatibleModelRows,
  savedCompatibleModelIds,
  toggleEnabledModelId,
} from "@/shared/models/compatibleModels";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { NativeSwitch } from "@/ui/controls/NativeSwitch";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { verbatim } from "@/ui/controls/verbatim";
import { androidRipple, native, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import type { ModelConnectionState } from "./useModelConnection";
import type { ServerProbe } from "./useServerProbe";

interface Props {
  connection: ModelConnectionState;
  probe: ServerProbe;
  disabled: boolean;
}

export function ServerModels({ connection, probe, disabled }: Props) {
  const { t } = useI18n();
  const { form, credential, edit } = connection;
  const { modelId, enabledModelIds, baseUrl } = form;
  const saved = savedCompatibleModelIds(credential, baseUrl);
  // Those that were found keep their places when they are switched on.
  const ids = compatibleModelRows(probe.models, saved, enabledModelIds);
  // What is being typed may begin like a model of the list.
  const [isTyping, setTyping] = useState(false);
  const isListed = ids.includes(modelId) && !isTyping;
  const [firstFound] = probe.models;
  return (
    <View style={styles.section}>
      <SettingsGroup label={t("Model")}>
        {ids.map((id) => (
          <View key={id} style={styles.row}>
            <ModelRadio
              label={id}
              isChecked={id === modelId}
              disabled={probe.probing}
              onPress={() => probe.choose(id)}
            />
            <NativeSwitch
              accessibilityLabel={id}
              value={id === modelId || enabledModelIds.includes(id)}
              disabled={disabled || id === modelId}
              onValueChange={(isOn) =>
                edit({ enabledModelIds: toggleEnabledModelId(enabledModelIds, id, isOn) })
              }
            />
          </View>
        ))}
        {isListed && (
          <View style={styles.row}>
            <ModelRadio
              label={t("Other model…")}
              isChecked={false}
              disabled={probe.probing}
              onPress={() => probe.choose("")}
            />
          </View>
        )}
        {!isListed && (
          <SettingsInputRow
            {...verbatim}
            accessibilityLabel={t("Model id")}
            placeholder="exact-model-id"
            editable={!disabled && !probe.probing}
            value={modelId}
            onChangeText={probe.choose}
            onFocus={() => setTyping(true)}
            onBlur={() => setTyping(false)}
          />
        )}
      </SettingsGroup>
      {!isListed && firstFound !== undefined && (
        <NativeActionButton
          variant="text"
          label={t("Use a found model")}
          style={styles.action}
          onPress={() => probe.choose(firstFound)}
        />
      )}
    </View>
  );
}

interface RadioProps {
  label: string;
  isChecked: boolean;
  disabled: boolean;
  onPress: () => void;
}

function ModelRadio({ label, isChecked, disabled, onPress }: RadioProps) {
  const { link } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={label}
      aria-checked={isChecked}
      disabled={disabled}
      android_ripple={androidRipple()}
      onPress={onPress}
      style={[styles.radio, disabled && styles.dimmed]}
    >
      <NativeSymbol
        android={isChecked ? "checkmark-circle" : "ellipse-outline"}
        size={20}
        color={isChecked ? link : native.tertiaryLabel}
      />
      <Text style={[typeScale.body, styles.label, { color: native.label }]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  section: { gap: 8 },
  row: { flexDirection: "row", alignItems: "center", paddingEnd: 16 },
  radio: {
    flex: 1,
    minHeight: 52,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 12,
  },
  dimmed: { opacity: 0.45 },
  label: { flex: 1 },
  action: { marginStart: 16 },
});
