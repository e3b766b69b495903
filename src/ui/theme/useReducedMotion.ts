/** Whether the user asked the device for less movement, now and whenever that changes. */
import { useSyncExternalStore } from "react";
import { motion } from "@/platform/motion";

export const useReducedMotion = () =>
  useSyncExternalStore(motion.subscribe, motion.isReduced, motion.isReduced);
