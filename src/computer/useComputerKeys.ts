/** Sends keys to the open screen. What is typed before its page is ready waits. */
import { useRef } from "react";
import type { WebViewHandle } from "@/platform/webView";
import {
  type ComputerKeyboardBridge,
  computerKeyboardScript,
  createComputerKeyboardBridge,
  isComputerKeyboardReadyMessage,
} from "./keyboard/keyboardBridge";
import type { KeyboardCommand } from "./keyboard/keyboardCommands";

interface Session {
  page: string;
  number: number;
  bridge: ComputerKeyboardBridge;
}

/** `page` names the page that takes the keys. Another page begins with none. */
export function useComputerKeys(page: string) {
  const view = useRef<WebViewHandle>(null);
  const held = useRef<Session>(undefined);
  if (held.current?.page !== page) {
    const number = (held.current?.number ?? 0) + 1;
    held.current = { page, number, bridge: createComputerKeyboardBridge() };
  }
  const { number, bridge } = held.current;
  const session = String(number);
  const injectKeyboardCommands = (commands: KeyboardCommand[]) => {
    for (const command of commands) view.current?.run(computerKeyboardScript(command));
  };
  return {
    view,
    session,
    onCommand: (command: KeyboardCommand) => injectKeyboardCommands(bridge.push(command)),
    onMessage: (message: string) => {
      if (isComputerKeyboardReadyMessage(message, session)) injectKeyboardCommands(bridge.ready());
    },
  };
}
