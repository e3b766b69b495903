/** The first screen. On a wide window the inbox stands beside it already. */
import { useSplitView } from "@/ui/layout/useSplitView";
import { PickChatPane } from "../inbox/PickChatPane";
import { HomeSession } from "./HomeSession";

export const HomeRoute = () => (useSplitView().split ? <PickChatPane /> : <HomeSession />);
