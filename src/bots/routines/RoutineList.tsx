import type { Routine } from "@/contract/bots/routines";
import { useI18n } from "@/i18n/useI18n";
import { NativeSwitch } from "@/ui/controls/NativeSwitch";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { GlidingRow } from "@/ui/layout/GlidingRow";
import { useDrawnRows } from "@/ui/layout/useDrawnRows";
import { routineRowDetail, routineRowLabel } from "./routineTexts";

interface Props {
  routines: readonly Routine[];
  timeZone: string | undefined;
  canDelete: boolean;
  onOpen: (routine: Routine) => void;
  onToggle: (routine: Routine, active: boolean) => void;
  onDelete: (routine: Routine) => void;
}

export function RoutineList({ routines, timeZone, canDelete, ...on }: Props) {
  const { t } = useI18n();
  const drawn = useDrawnRows(routines.length);
  return (
    <SettingsGroup>
      {routines.slice(0, drawn).map((routine, at) => {
        const { id, name, active, editable = true } = routine;
        const isDeletable = canDelete && editable;
        const toggleLabel = t("Active: {name}", { name });
        const detail = routineRowDetail(routine, timeZone);
        return (
          <GlidingRow key={id} index={at}>
            <SettingsRow
              title={name}
              detail={detail}
              accessibilityLabel={routineRowLabel(routine)}
              accessibilityHint={detail}
              accessibilityActions={[
                ...(editable ? [{ name: "toggle", label: toggleLabel }] : []),
                ...(isDeletable ? [{ name: "delete", label: t("Delete {name}", { name }) }] : []),
              ]}
              onAccessibilityAction={({ nativeEvent }) =>
                nativeEvent.actionName === "delete"
                  ? on.onDelete(routine)
                  : on.onToggle(routine, !active)
              }
              onPress={() => on.onOpen(routine)}
              // Without this, a long press would open the routine.
              onLongPress={() => isDeletable && on.onDelete(routine)}
              control={
                <NativeSwitch
                  accessibilityLabel={toggleLabel}
                  value={active}
                  disabled={!editable}
                  onValueChange={(value) => on.onToggle(routine, value)}
                />
              }
            />
          </GlidingRow>
        );
      })}
    </SettingsGroup>
  );
}
