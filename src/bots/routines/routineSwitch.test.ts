import type { Routine } from "@/contract/bots/routines";
import { routineSwitch } from "./routineSwitch";

const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
const reminder = (id: string, nextRunAt: string | null) =>
  ({ id, crons: ["@once"], nextRunAt }) as Routine;

test("a reminder that is switched on again keeps its date, which the server has forgotten", () => {
  const runAt = inMinutes(5);
  expect(routineSwitch(reminder("a", runAt), false)).toEqual({ routineId: "a", active: false });
  expect(routineSwitch(reminder("a", null), true)).toEqual({ routineId: "a", active: true, runAt });
});

test("one whose date has passed or isn't known can't be switched on", () => {
  routineSwitch(reminder("b", inMinutes(-1)), false);
  expect(routineSwitch(reminder("b", null), true)).toBeUndefined();
  expect(routineSwitch(reminder("c", null), true)).toBeUndefined();
});
