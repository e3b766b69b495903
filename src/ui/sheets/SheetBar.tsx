/** At the top of a sheet that takes something in: the way back, and the way on once it is complete. */
import { StyleSheet, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton } from "../controls/NativeActionButton";
import { column } from "../layout/column";

interface BarProps {
  submitLabel: string;
  ready: boolean;
  busy?: boolean;
  canCancel?: boolean;
  onCancel: () => void;
  onSubmit: () => void;
}

export function SheetBar(props: BarProps) {
  const { submitLabel, ready, busy = false, canCancel = true, onCancel, onSubmit } = props;
  const { t } = useI18n();
  return (
    <View style={styles.bar}>
      <NativeActionButton
        label={t("Cancel")}
        prominence="plain"
        fill={false}
        disabled={!canCancel}
        style={styles.button}
        onPress={onCancel}
      />
      <NativeActionButton
        label={submitLabel}
        prominence={ready ? "primary" : "plain"}
        fill={false}
        disabled={!ready}
        busy={busy}
        style={styles.button}
        onPress={onSubmit}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  // As high as the filled button, so that nothing below moves when the other one becomes it.
  bar: {
    ...column,
    minHeight: 48,
    flexDirection: "row",
    justifyContent: "space-between",
    paddingHorizontal: 16,
  },
  button: { alignSelf: "center" },
});
