import { useWindowDimensions } from "react-native";

/** The window of a phone on its side, where every row counts. */
export const useLowWindow = () => useWindowDimensions().height < 480;
