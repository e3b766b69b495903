import { StyleSheet, Text } from "react-native";
import { AppMark } from "../brand/AppMark";
import { BrandMoment } from "../brand/BrandMoment";
import { ChapterMoment } from "../brand/ChapterMoment";
import { useDisplayFont } from "../brand/displayFont";
import { MASCOT_POSES, Mascot } from "../brand/Mascot";
import { useMobileTokens } from "../theme/useTheme";
import { Samples, Section } from "./Section";

export function BrandSamples() {
  const { foreground: color } = useMobileTokens();
  const font = useDisplayFont();
  return (
    <Section title="Brand">
      <ChapterMoment radius={28} style={styles.moment}>
        <BrandMoment kind="welcome" size={144} />
        <Text style={[styles.title, { color }, font]}>Good to see you</Text>
      </ChapterMoment>
      <Samples>
        {MASCOT_POSES.map((pose) => (
          <Mascot key={pose} pose={pose} size={112} />
        ))}
        <AppMark />
      </Samples>
    </Section>
  );
}

const styles = StyleSheet.create({
  moment: { alignItems: "center", gap: 12, padding: 24 },
  title: { fontSize: 36, lineHeight: 38, textAlign: "center" },
});
