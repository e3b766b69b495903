/** Where people write to those who help. What could not be sent stays, to be sent again. */
import { type ReactNode, useState } from "react";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { SettingsGroup, SettingsInputRow, SettingsRow } from "@/ui/controls/SettingsGroup";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { useLeaveQuestion } from "@/ui/navigation/useLeaveQuestion";

const LONGEST_MESSAGE = 10_000;

interface Props {
  /** Names the field. */
  name: string;
  placeholder: string;
  send: (message: string) => Promise<void>;
  label?: string;
  /** Further fields, above the message. */
  children?: ReactNode;
  /** Whether the further fields hold what they have to. */
  isComplete?: boolean;
  /** Whether the further fields hold something that would be lost. */
  isBegun?: boolean;
}

export function MessageForm(props: Props) {
  const { name, placeholder, send, label, children, isComplete = true, isBegun = false } = props;
  const { t } = useI18n();
  const [message, setMessage] = useState("");
  const { busy, run } = useOneAtATime();
  useLeaveQuestion(isBegun || message.trim() !== "");
  const canSend = isComplete && !busy && message.trim() !== "";
  const press = async () => {
    try {
      await send(message);
      // What was typed meanwhile is the next message.
      setMessage((typed) => (typed === message ? "" : typed));
    } catch {
      dialogs.alert(t("Could not send your message"));
    }
  };
  return (
    <SettingsGroup label={label}>
      {children}
      <GentleHeight growsAtOnce>
        <SettingsInputRow
          multiline
          accessibilityLabel={name}
          placeholder={placeholder}
          maxLength={LONGEST_MESSAGE}
          value={message}
          onChangeText={setMessage}
        />
      </GentleHeight>
      <SettingsRow
        prominent
        title={t("Send")}
        disabled={!canSend}
        dimmed={!canSend}
        onPress={() => void run(press)}
      />
    </SettingsGroup>
  );
}
