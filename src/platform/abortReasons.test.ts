/*
 * Patches a controller class that loses abort reasons, then checks that listeners can read the
 * reason and that an abort without one gives an AbortError.
 */
import { keepAbortReasons } from "@/platform/abortReasons";

test("React Native's controller tells its listeners why it was aborted", () => {
  const { AbortController: Forgetful } = jest.requireActual("abort-controller") as {
    AbortController: typeof AbortController;
  };
  keepAbortReasons(Forgetful);
  const controller = new Forgetful();
  const heard: unknown[] = [];
  controller.signal.addEventListener("abort", () => heard.push(controller.signal.reason));
  controller.abort("left the screen");
  // The first reason stays, and listeners are not called a second time.
  controller.abort("too late");
  expect(heard).toEqual(["left the screen"]);
  expect(controller.signal.reason).toBe("left the screen");

  const unnamed = new Forgetful();
  unnamed.abort();
  expect(unnamed.signal.reason).toMatchObject({ name: "AbortError" });
});
