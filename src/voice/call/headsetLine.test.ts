import { callLine } from "@/platform/callLine";
import { leaveHeadsetLine, openHeadsetLine } from "./headsetLine";

test("the next bot takes the line over, and with the last one it ends at once", async () => {
  const close = jest.spyOn(callLine, "close");
  const [ada, milo] = [new AbortController().signal, new AbortController().signal];
  await openHeadsetLine(ada);
  const isLeft = leaveHeadsetLine(ada, new Promise(() => {}));
  await openHeadsetLine(milo);
  await isLeft;
  expect(close).not.toHaveBeenCalled();
  await leaveHeadsetLine(milo, Promise.resolve());
  expect(close).toHaveBeenCalledTimes(1);
});
