/** The mascot's head alone, drawn for the size of an avatar. */
import { Image } from "expo-image";

const HEAD = require("./art/head-small.webp");

export const MascotHead = ({ size }: { size: number }) => (
  <Image source={HEAD} contentFit="contain" style={{ width: size, height: size }} />
);
