/*
 * Offers a menu of the spaces in which something can be used, and saves the choice on the server.
 * The menu's value is derived from the availability that the parent passes in; after a successful
 * save the parent gets the server's answer and is expected to pass it back. A failed save leaves
 * that value alone and shows an error below the menu.
 */
import { useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import type { SpaceAvailability } from "@/contract/base/records";
import type { ProcedureInput } from "@/contract/procedures/types";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { MenuPicker } from "@/ui/controls/MenuPicker";
import { SettingsGroup } from "@/ui/controls/SettingsGroup";
import { availabilityChoices, chosenAvailability } from "./availabilityChoices";
import { useOwnSpaces } from "./useOwnSpaces";

interface Props {
  kind: ProcedureInput<"availability/set">["kind"];
  id: string;
  availability: SpaceAvailability | undefined;
  onChanged: (availability: SpaceAvailability) => void;
}

/** Whoever has a single space has nothing to choose. */
export function SpaceAvailabilityPicker({ kind, id, availability, onChanged }: Props) {
  const { t } = useI18n();
  const spaces = useOwnSpaces();
  const [error, setError] = useState<string>();
  // The list of spaces is empty until it has loaded, so the menu is also absent until then. The
  // hooks stand above this return because they must run in every render.
  if (!availability || spaces.length < 2) return null;
  const { value, choices } = availabilityChoices(availability, spaces, t);
  const choose = async (chosen: string) => {
    const next = chosenAvailability(availability, value, chosen);
    // Choosing the value already in force sends nothing.
    if (!next) return;
    setError(undefined);
    try {
      // Reports what the server answered, not what was asked for.
      onChanged(await rpc("availability/set", { kind, id, ...next }));
    } catch (failure) {
      setError(errorText(failure, t("Could not change where this is available")));
    }
  };
  return (
    <>
      <SettingsGroup>
        <MenuPicker
          label={t("Available in")}
          choices={choices}
          value={value}
          onChange={(chosen) => void choose(chosen)}
        />
      </SettingsGroup>
      <ErrorText>{error}</ErrorText>
    </>
  );
}
