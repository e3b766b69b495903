/** The places that belong to a bot. */
import { type Href, router } from "expo-router";
import { rpcQuery } from "@/client/cache/queryCache";
import { isAnswered, useLoaded } from "@/client/screen/useLoaded";
import type { ComputerStatus } from "@/contract/bots/computer";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { NativeSymbol, type SymbolProps } from "@/ui/controls/NativeSymbol";
import { LateRows, SettingsGroup, SettingsRow, UNKNOWN_TEXT } from "@/ui/controls/SettingsGroup";
import { useBotRoutines } from "../routines/useBotRoutines";

export function BotPlaces({ botId, name }: { botId: string; name: string }) {
  useI18n();
  const computer = useLoaded({ ...rpcQuery("computer/status", { botId }), enabled: botId !== "" });
  const row = (title: string, icon: SymbolProps["android"], href: Href, value?: string) => (
    <SettingsRow
      title={title}
      value={value}
      leading={<NativeSymbol android={icon} size={20} />}
      chevron="right"
      onPress={() => router.push(href)}
    />
  );
  const { routines } = useBotRoutines(botId);
  const count = routines?.filter(({ active }) => active).length;
  const state = computer.error ? undefined : computer.data?.state;
  return (
    <SettingsGroup>
      {row(
        t("Routines"),
        "time-outline",
        { pathname: "/routines", params: { botId, name } },
        count === undefined ? UNKNOWN_TEXT : t("{count} on", { count }),
      )}
      {row(t("Artifacts"), "folder-outline", { pathname: "/artifacts", params: { botId } })}
      <LateRows>
        {row(
          t("Computer"),
          "desktop-outline",
          { pathname: "/computer", params: { botId, name } },
          isAnswered(computer) ? stateLabel(state) : UNKNOWN_TEXT,
        )}
      </LateRows>
    </SettingsGroup>
  );
}

/** There is no word for a state that passes soon, nor for a computer that was never used. */
function stateLabel(state: ComputerStatus["state"] | undefined): string | undefined {
  if (state === "running") return t("Running");
  return state === "suspended" ? t("Asleep") : undefined;
}
