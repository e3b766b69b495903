/** The buttons of the sign-in screen: as tall and as round as its fields, the quiet ones centred. */
import { StyleSheet } from "react-native";
import { type ActionButtonProps, NativeActionButton } from "@/ui/controls/NativeActionButton";

export function SignInButton(props: ActionButtonProps) {
  const isQuiet = props.prominence === "quiet" || props.prominence === "plain";
  return <NativeActionButton {...props} style={isQuiet ? styles.quiet : styles.wide} />;
}

const styles = StyleSheet.create({
  wide: { alignSelf: "stretch", minHeight: 52, borderRadius: 16 },
  quiet: { alignSelf: "center", minHeight: 44, paddingHorizontal: 12 },
});
