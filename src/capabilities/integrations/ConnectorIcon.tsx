import { Image } from "expo-image";
import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight } from "@/ui/tokens/tokens";

/** In lists. */
export const ICON_SIZE = 32;

interface IconProps {
  name: string;
  logo: string | null;
  size?: number;
}

/** The logo of an app or a server. Its first letter stands in for a missing one. */
export function ConnectorIcon({ name, logo, size = 36 }: IconProps) {
  const { muted, foreground } = useMobileTokens();
  const [broken, setBroken] = useState<string>();
  const art = { width: size - 8, height: size - 8 };
  return (
    <View aria-hidden style={[styles.frame, { width: size, height: size, backgroundColor: muted }]}>
      {logo && logo !== broken ? (
        <Image source={logo} contentFit="contain" style={art} onError={() => setBroken(logo)} />
      ) : (
        <Text style={[styles.letter, { color: foreground, fontSize: size * 0.45 }]}>
          {[...name.trim()][0]?.toUpperCase() ?? "?"}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { borderRadius: 10, alignItems: "center", justifyContent: "center", overflow: "hidden" },
  letter: { fontWeight: fontWeight.semibold },
});
