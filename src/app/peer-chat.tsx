export { PeerChat as default } from "@/bots/peer/PeerChat";
