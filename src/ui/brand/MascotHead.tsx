/** The mascot's head alone, small enough for an avatar. */
import Svg, { Circle, Ellipse, Path } from "react-native-svg";

export function MascotHead({ size }: { size: number }) {
  return (
    <Svg width={size} height={size} viewBox="0 0 100 100">
      <Path d="M50 6c5-5 13-5 16 0-5 1-9 4-11 8z" fill="#FFF7EC" />
      <Path d="M50 12c25 0 40 17 40 41S74 92 50 92 10 77 10 53s15-41 40-41z" fill="#FFF7EC" />
      <Ellipse cx="35" cy="52" rx="5.5" ry="9" fill="#101014" />
      <Ellipse cx="65" cy="52" rx="5.5" ry="9" fill="#101014" />
      <Circle cx="37" cy="48" r="2" fill="#FFFFFF" />
      <Circle cx="67" cy="48" r="2" fill="#FFFFFF" />
      <Path d="M42 66c4 7 12 7 16 0-5 2-11 2-16 0z" fill="#F5A03C" />
      <Circle cx="24" cy="65" r="5" fill="#F2B8A0" opacity={0.7} />
      <Circle cx="76" cy="65" r="5" fill="#F2B8A0" opacity={0.7} />
    </Svg>
  );
}
