import { requireOptionalNativeModule } from "expo";
import { type FlatList, findNodeHandle } from "react-native";

const native = requireOptionalNativeModule<{ readAsSeen: (tag: number) => Promise<void> }>(
  "TuviReadingOrder",
);

const turnOrder = async (tag: number) => native?.readAsSeen(tag);

/** Screen readers otherwise read an inverted list from its end to its beginning. */
export function readAsSeen(list: FlatList | null) {
  const tag = findNodeHandle(list?.getNativeScrollRef() ?? null);
  if (tag !== null) turnOrder(tag).catch(() => {});
}
