/**
 * The lower edge of a page: errors, that something is done, and the button that stores what was
 * changed. There they push nothing away, and are seen from wherever the reader is.
 */
import {
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useRef,
  useState,
} from "react";
import { StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "../controls/ErrorText";
import { NativeActionButton } from "../controls/NativeActionButton";
import { native, useMobileTokens } from "../theme/useTheme";
import { typeScale } from "../tokens/tokens";
import { column } from "./column";

/**
 * Held by identity: the object that was told is also the key by which it is taken back.
 */
interface Message {
  text: string;
  isError: boolean;
  onRetry: (() => void) | undefined;
}

interface Button {
  label: string;
  disabled: boolean;
  onPress: () => void;
}

/** Gives the way to take it back. */
type Tell = (what: Message | Button) => () => void;

/**
 * Undefined where no `PageMessages` stands around. `useMessage` passes that on, so that an error
 * can still be drawn in place.
 */
const TellContext = createContext<Tell | undefined>(undefined);

/** Stands around what scrolls. */
export function PageMessages({ children }: { children: ReactNode }) {
  const [told, setTold] = useState<readonly (Message | Button)[]>([]);
  // Has to stay the same function. The effects that tell list it as a dependency, so a new one at
  // each render would make them take back and tell again, which sets state here and renders once
  // more, without end.
  const tell = useCallback((what: Message | Button) => {
    setTold((held) => [...held, what]);
    // Compares objects and not texts, so of two equal messages only the one whose teller has gone
    // disappears.
    return () => setTold((held) => held.filter((each) => each !== what));
  }, []);
  return (
    <TellContext value={tell}>
      {children}
      {told.length > 0 && <Edge told={told} />}
    </TellContext>
  );
}

const isMessage = (told: Message | Button): told is Message => "text" in told;
const isButton = (told: Message | Button): told is Button => "label" in told;

function Edge({ told }: { told: readonly (Message | Button)[] }) {
  const { bottom } = useSafeAreaInsets();
  // The button told first is drawn, and a second one waits until that is taken back. Messages have
  // no such limit here, as `Bar` chooses among them.
  const button = told.find(isButton);
  return (
    <View style={[styles.edge, { paddingBottom: bottom + 12 }]}>
      <Bar messages={told.filter(isMessage)} />
      {button && <NativeActionButton {...button} />}
    </View>
  );
}

/** The latest message shows. Another try is one for everything that has failed. */
function Bar({ messages }: { messages: readonly Message[] }) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const latest = messages[messages.length - 1];
  if (!latest) return null;
  // The empty array drops messages that have no retry. With a failed load told first and a notice
  // after it, the notice's text shows, but the button still stands there for the load.
  const retries = messages.flatMap(({ onRetry }) => onRetry ?? []);
  const retry = () => {
    for (const each of retries) each();
  };
  return (
    <View style={[styles.bar, { backgroundColor: native.groupedCell }]}>
      <View style={styles.text}>
        {latest.isError ? (
          <ErrorText flush>{latest.text}</ErrorText>
        ) : (
          <Text style={[typeScale.secondary, { color: mutedForeground }]}>{latest.text}</Text>
        )}
      </View>
      {retries.length > 0 && (
        <NativeActionButton
          label={t("Retry")}
          variant="text"
          style={styles.action}
          onPress={retry}
        />
      )}
    </View>
  );
}

/**
 * Tells a message for as long as its text stands. When the text, its kind or the presence of a
 * retry changes, the effect's cleanup takes the old one back before the new one is told, which
 * puts it last and so makes it the latest. Returns whether anything around could take it.
 */
function useMessage(text: string | undefined, isError: boolean, onRetry?: () => void) {
  const tell = useContext(TellContext);
  const retry = useRef(onRetry);
  // Callers such as `LoadState` pass a new function at each render. The ref keeps the newest
  // within reach, while the effect depends only on whether there is one, so the message isn't told
  // anew each time.
  retry.current = onRetry;
  const canRetry = onRetry !== undefined;
  useEffect(() => {
    // Undefined or empty text tells nothing, and the cleanup has already removed what was told
    // before.
    if (!text) return;
    return tell?.({ text, isError, onRetry: canRetry ? () => retry.current?.() : undefined });
  }, [tell, text, isError, canRetry]);
  return tell !== undefined;
}

interface ErrorProps {
  children: string | undefined;
  onRetry?: (() => void) | undefined;
}

export function PageError({ children, onRetry }: ErrorProps) {
  const isTold = useMessage(children, true, onRetry);
  return isTold ? null : <ErrorText>{children}</ErrorText>;
}

/**
 * Without a `PageMessages` around, a notice isn't drawn at all, unlike an error.
 */
export function PageNotice({ children }: { children: string | undefined }) {
  useMessage(children, false);
  return null;
}

export function PageButton({ label, disabled, onPress }: Button) {
  const tell = useContext(TellContext);
  const press = useRef(onPress);
  press.current = onPress;
  // A changed label or `disabled` replaces the told button, while a new `onPress` alone goes
  // through the ref and leaves the edge undrawn.
  useEffect(
    () => tell?.({ label, disabled, onPress: () => press.current() }),
    [tell, label, disabled],
  );
  return null;
}

const styles = StyleSheet.create({
  edge: { ...column, gap: 8, paddingHorizontal: 16, paddingTop: 8 },
  bar: {
    flexDirection: "row",
    // A long word on the button gets a line of its own.
    flexWrap: "wrap",
    alignItems: "center",
    alignContent: "center",
    columnGap: 16,
    minHeight: 52,
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: 16,
  },
  text: { flexGrow: 1, flexShrink: 1, flexBasis: "50%" },
  action: { marginStart: "auto" },
});
