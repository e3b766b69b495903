/** The call that goes on beside all screens. Its card is loaded with the first one. */
import { lazy, Suspense } from "react";
import { useCallSession } from "./call/callStore";

const OpenCallCard = lazy(async () => {
  const { OpenCallCard: card } = await import("./call/OpenCallCard");
  return { default: card };
});

export function CallCard() {
  const call = useCallSession();
  return <Suspense>{call && <OpenCallCard key={call.callId} call={call} />}</Suspense>;
}
