/**
 * Whether this build shows the ways into kids mode: a row in the account's settings, and a link where
 * one signs in. Its screens work in every build.
 */
export const kidsUiEnabled = ["1", "memory"].includes(process.env.EXPO_PUBLIC_KIDS ?? "");
