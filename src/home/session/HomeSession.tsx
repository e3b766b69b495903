/**
 * The inbox in each of its forms: the first screen, the pane beside a chat, and the list of bots to
 * which something can be shared.
 */
import { useSyncExternalStore } from "react";
import {
  currentReadySessionGeneration,
  currentSessionGeneration,
  subscribeSessionGeneration,
} from "@/client/session/sessionGeneration";
import { Home } from "./Home";
import type { HomeProps } from "./useHomeHandlers";

const session = () => `${currentSessionGeneration()}:${currentReadySessionGeneration()}`;

/** Nothing of one session's inbox survives into the next: each has a screen of its own. */
export function HomeSession(props: HomeProps) {
  const own = useSyncExternalStore(subscribeSessionGeneration, session);
  return <Home key={own} session={own} {...props} />;
}
