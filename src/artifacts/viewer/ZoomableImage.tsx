/** An image to look at closely: two fingers or a double tap enlarge it, a drag or a tap closes it. */
import { Image } from "expo-image";
import { useEffect, useEffectEvent } from "react";
import { Gesture, GestureDetector } from "react-native-gesture-handler";
import Animated, {
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
} from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import type { Size } from "@/client/files/inlineImages";
import { shouldDismissImage } from "./imageDismissal";

const MAX_SCALE = 5;
const DOUBLE_TAP_SCALE = 2.5;
/** The system's own gesture for going back begins here. */
const EDGE = 24;
/** A finger that goes further to the side wants neither to close the image nor to move it. */
const SIDEWAYS = 16;

interface ZoomableProps {
  uri: string;
  /** The size at rest. */
  displayed: Size;
  box: Size;
  dismissY: SharedValue<number>;
  onClose: () => void;
  onError: () => void;
}

export function ZoomableImage(props: ZoomableProps) {
  const { uri, displayed, dismissY, onError } = props;
  const { gesture, scale, x, y } = useZoom(props);
  const moved = useAnimatedStyle(() => ({
    transform: [
      { translateX: x.value },
      { translateY: y.value + dismissY.value },
      { scale: scale.value },
    ],
  }));
  return (
    <GestureDetector gesture={gesture}>
      <Animated.View style={[displayed, moved]}>
        {/* The shape is right already. To "contain" it, phones load no more of it than shows at rest. */}
        <Image
          source={uri}
          contentFit="fill"
          // The file is here already, and a copy would be as large.
          cachePolicy="none"
          onError={onError}
          style={displayed}
        />
      </Animated.View>
    </GestureDetector>
  );
}

function useZoom({ displayed, box, dismissY, onClose }: ZoomableProps) {
  const scale = useSharedValue(1);
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  /** Where the last gesture left the image. */
  const held = useSharedValue({ scale: 1, x: 0, y: 0 });
  const touch = useSharedValue({ x: 0, y: 0, dismissible: false });
  const isClosing = useSharedValue(false);

  const rest = () => {
    "worklet";
    scale.value = withTiming(1);
    x.value = withTiming(0);
    y.value = withTiming(0);
    held.value = { scale: 1, x: 0, y: 0 };
    dismissY.value = withSpring(0, { damping: 20, stiffness: 200 });
  };
  const close = () => {
    "worklet";
    if (isClosing.value) return;
    isClosing.value = true;
    scheduleOnRN(onClose);
  };
  /** Never past the edges of the image. */
  const moveTo = (nextX: number, nextY: number) => {
    "worklet";
    const roomX = Math.max(0, (displayed.width * scale.value - box.width) / 2);
    const roomY = Math.max(0, (displayed.height * scale.value - box.height) / 2);
    x.value = Math.min(roomX, Math.max(-roomX, nextX));
    y.value = Math.min(roomY, Math.max(-roomY, nextY));
  };
  const hold = () => {
    "worklet";
    held.value = { scale: held.value.scale, x: x.value, y: y.value };
  };
  const keepPlace = () => {
    "worklet";
    touch.value = { ...touch.value, dismissible: false };
    dismissY.value = 0;
  };

  const isDismissing = () => {
    "worklet";
    return touch.value.dismissible && held.value.scale === 1 && scale.value <= 1;
  };

  const begin = useEffectEvent(() => {
    touch.value = { ...touch.value, dismissible: false };
    rest();
  });
  const { width, height } = box;
  useEffect(() => {
    if (width || height) begin();
  }, [width, height]);

  const pinch = Gesture.Pinch()
    .onStart(keepPlace)
    .onUpdate((event) => {
      scale.value = Math.min(MAX_SCALE, Math.max(1, held.value.scale * event.scale));
      moveTo(x.value, y.value);
    })
    .onEnd(() => {
      if (scale.value <= 1.02) return rest();
      held.value = { scale: scale.value, x: x.value, y: y.value };
    });

  const pan = Gesture.Pan()
    .maxPointers(2)
    .manualActivation(true)
    .onTouchesDown((event, manager) => {
      const [finger] = event.allTouches;
      if (event.numberOfTouches > 1 || !finger) return keepPlace();
      if (finger.absoluteX < EDGE) return manager.fail();
      const dismissible = held.value.scale === 1 && scale.value <= 1;
      touch.value = { x: finger.absoluteX, y: finger.absoluteY, dismissible };
    })
    .onTouchesMove((event, manager) => {
      const [finger] = event.allTouches;
      if (!finger) return;
      const dx = Math.abs(finger.absoluteX - touch.value.x);
      const dy = Math.abs(finger.absoluteY - touch.value.y);
      if (held.value.scale > 1) {
        if (Math.max(dx, dy) > 10) manager.activate();
      } else if (touch.value.dismissible) {
        if (dx > SIDEWAYS && dx > dy) manager.fail();
        else if (dy > 10 && dy > dx) manager.activate();
      }
    })
    .onUpdate(({ translationX, translationY }) => {
      if (isDismissing()) dismissY.value = translationY;
      else if (held.value.scale > 1) {
        moveTo(held.value.x + translationX, held.value.y + translationY);
      }
    })
    .onEnd(({ translationY, velocityY }, succeeded) => {
      const letsGo = succeeded && isDismissing();
      if (letsGo && shouldDismissImage(translationY, velocityY)) close();
      hold();
    })
    .onFinalize(() => {
      touch.value = { ...touch.value, dismissible: false };
      if (!isClosing.value) dismissY.value = withSpring(0, { damping: 20, stiffness: 200 });
    });

  const doubleTap = Gesture.Tap()
    .numberOfTaps(2)
    .onEnd((_event, succeeded) => {
      if (!succeeded) return;
      const target = held.value.scale > 1 ? 1 : DOUBLE_TAP_SCALE;
      rest();
      scale.value = withTiming(target);
      held.value = { scale: target, x: 0, y: 0 };
    });
  const tap = Gesture.Tap()
    .maxDistance(SIDEWAYS)
    .onEnd((_event, succeeded) => {
      if (succeeded && held.value.scale <= 1) close();
    });
  const gesture = Gesture.Race(Gesture.Simultaneous(pinch, pan), Gesture.Exclusive(doubleTap, tap));
  return { gesture, scale, x, y };
}
