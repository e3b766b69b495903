import { rpcQuery } from "@/client/cache/queryCache";
import { alertFailure } from "@/client/errors/alertFailure";
import { tellNotifyChange } from "@/client/notifications/tellNotifyChange";
import { rpc } from "@/client/rpc/rpc";
import { useLoaded } from "@/client/screen/useLoaded";
import { t } from "@/i18n/translate";

export function useProfileBot(botId: string) {
  const loaded = useLoaded(
    { ...rpcQuery("bots/get", { botId }), enabled: botId !== "" },
    t("Could not load bot"),
  );
  const { data: bot, save } = loaded;
  const setNotifies = async (notifyOnFinish: boolean) => {
    if (!bot) return;
    try {
      const send = () => rpc("bots/update", { botId, notifyOnFinish });
      await save((held) => ({ ...held, notifyOnFinish }), send);
      await tellNotifyChange(bot.threadId, notifyOnFinish);
    } catch (failure) {
      alertFailure(t("Could not update notifications"), failure);
    }
  };
  return { loaded, setNotifies };
}
