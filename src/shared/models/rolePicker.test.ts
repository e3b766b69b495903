/*
 * Takes a role with one primary model and one fallback through its pickers, the patches that
 * picking makes, the actions of a model's menu and the row shown for it. Patches are laid over the
 * settings they came from and read back as one list, primary model first, so the tests compare the
 * resulting order and not the form of the patch.
 */
import { modelRoleChoiceKey } from "@/contract/models/choices";
import type { ModelCatalogEntry, ModelCredential } from "@/contract/models/records";
import type { ModelRoleChoice, ModelRoleView } from "@/contract/models/roles";
import { rolePicker, rolePickPatch } from "./rolePicker";
import { roleActionPatch, roleModels, roleRow, thinkingAction } from "./roleRows";
import { roleList } from "./roleSettings";

const catalog: ModelCatalogEntry[] = ["a", "b", "c"].map((id) => ({
  provider: "p",
  providerName: "Pine",
  id,
  label: id.toUpperCase(),
  thinkingLevels: ["off", "low"],
  images: id !== "c",
}));
/**
 * With this single connection, the options carry the credential id "1".
 */
const connections: ModelCredential[] = [
  { id: "1", provider: "p", label: "Work", hasKey: true, isDefault: true },
];
const known = { catalog, connections, providers: [] };
const main = roleModels({ ...known, role: "main" });
const approval = roleModels({ ...known, role: "approval" });

const choice = (modelId: string, credentialId?: string): ModelRoleChoice => ({
  provider: "p",
  modelId,
  ...(credentialId && { credentialId }),
});
/** The first was chosen before connections could be named. */
const [a, b] = [choice("a"), choice("b", "1")];
const settings: ModelRoleView = { primary: { ...a, thinkingLevel: "low" }, backups: [b] };
/**
 * No primary model of its own: the role works with "c" from the deployment, which therefore counts
 * as used.
 */
const empty: ModelRoleView = { primary: null, backups: [b], deploymentPrimary: choice("c") };

const key = (id: string) => modelRoleChoiceKey(choice(id, "1"));

test("a new fallback can be any model that the role doesn't use yet", () => {
  // "a" is held without a connection and still rules out the option "a" of connection "1", since
  // such a choice matches by provider and model alone.
  expect(rolePicker(main, settings, "add").choices.map((each) => each.key)).toEqual([key("c")]);
  expect(rolePicker(main, empty, "add").choices.map((each) => each.key)).toEqual([key("a")]);
  // The selected key is that of the matching option, with its connection, so that the picker can
  // mark a row.
  expect(rolePicker(main, settings, settings.primary ?? "add").selectedKey).toBe(key("a"));
});

test("a model that can't read images says so", () => {
  const { choices } = rolePicker(main, settings, "empty");
  expect(choices.filter(({ images }) => !images).map((each) => each.key)).toEqual([key("c")]);
});

test("only approvals can go back to the server's own model", () => {
  const keys = (models: typeof main) =>
    rolePicker(models, empty, "empty").choices.map((each) => each.key);
  expect(keys(main)).not.toContain("default");
  expect(keys(approval)[0]).toBe("default");
  // An empty place selects the default only where the role offers it.
  expect(rolePicker(approval, empty, "empty").selectedKey).toBe("default");
  expect(rolePickPatch(approval, "empty", "default")?.(settings)).toEqual({
    primary: null,
    backups: [b],
  });
});

// Each row gives the settings, the place, the picked model and the list afterwards. Putting "a" in
// the place of "b" first gives "a" twice; the older one is dropped and the picked one stays. A
// place that is gone meanwhile gets the model appended.
test.each<[string, ModelRoleView, Parameters<typeof rolePickPatch>[1], string, string[]]>([
  ["the missing primary model", empty, "empty", "a", ["a", "b"]],
  ["the missing one with a fallback", empty, "empty", "b", ["b"]],
  ["a new fallback", settings, "add", "c", ["a", "b", "c"]],
  ["a fallback", settings, b, "c", ["a", "c"]],
  ["a fallback with the primary model", settings, b, "a", ["a"]],
  ["the primary model with a fallback", settings, settings.primary as ModelRoleChoice, "b", ["b"]],
  ["a model that is gone meanwhile", settings, choice("x"), "c", ["a", "b", "c"]],
])("picking for %s", (_, before, slot, id, list) => {
  const patch = rolePickPatch(main, slot, key(id))?.(before);
  expect(roleList({ ...before, ...patch }).map(({ modelId }) => modelId)).toEqual(list);
});

// Moving the first model up and removing an unknown one give no patch, and spreading undefined
// leaves the settings as they were.
test.each([
  ["moving the primary model down", a, "moveDown", ["b", "a"]],
  ["moving it up", a, "moveUp", ["a", "b"]],
  ["removing it", a, "remove", ["b"]],
  ["an entry of no model", choice("x"), "remove", ["a", "b"]],
])("%s", (_, held, action, list) => {
  const patch = roleActionPatch(settings, held, action);
  expect(roleList({ ...settings, ...patch }).map(({ modelId }) => modelId)).toEqual(list);
});

test("only the main model has a level of thinking", () => {
  // "off" is taken out of the levels that can be chosen. The source is plain "Pine" because this
  // choice names no connection, unlike "b" below.
  expect(roleRow(main, settings.primary as ModelRoleChoice, true)).toMatchObject({
    label: "A",
    source: "Pine",
    thinkingLevel: "low",
    thinkingLevels: ["low"],
  });
  expect(roleRow(main, b, false)).toMatchObject({ source: "Pine (Work)", thinkingLevels: [] });
  expect(roleRow(approval, a, true).thinkingLevels).toEqual([]);
  // An empty level becomes null, which clears the stored one.
  expect(roleActionPatch(settings, a, thinkingAction(""))).toMatchObject({
    primary: { thinkingLevel: null },
  });
});
