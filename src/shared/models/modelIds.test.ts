/*
 * Runs one small catalogue through the lookup of typed names, the splitting of option keys and the
 * choice of a first model. Where a lookup row expects its own input back, nothing was found.
 */
import type { ModelCatalogEntry } from "@/contract/models/records";
import { parseModelOptionKey, pickCatalogModelId, resolveSelectableModelId } from "./modelIds";

const model = (id: string, label = id, more: Partial<ModelCatalogEntry> = {}) => ({
  provider: "p",
  id,
  label,
  ...more,
});

/**
 * Both "deep.one" and "deep-one" reduce to "deepone", so the index of ids holds null for that
 * form. The label "Deep One" reduces to the same form and is asked next, which gives "owl-x".
 */
const catalog = [
  model("swift-2.5"),
  model("deep.one"),
  model("deep-one"),
  model("owl-x", "Deep One"),
  model("hidden", "hidden", { placeholder: true }),
  model("文心", "文心"),
  model("az", "Az", { provider: "azure-openai-responses" }),
];

test.each([
  ["blanks mean nothing", "p", "  ", ""],
  ["case and dots don't count", "p", " Swift 2-5 ", "swift-2.5"],
  ["a tie of ids is left to the label", "p", "Deep One", "owl-x"],
  ["a placeholder is never found", "p", "HIDDEN", "HIDDEN"],
  ["names without Latin letters don't match each other", "p", "通义", "通义"],
  ["a provider under its other id", "azure", "AZ", "az"],
  [
    "an older name of a model that is offered elsewhere",
    "deepseek",
    "DeepSeek V4 Pro",
    "deepseek-v4-pro",
  ],
  ["the same name at another provider", "p", "DeepSeek V4 Pro", "DeepSeek V4 Pro"],
])("%s", (_, provider, typed, id) => {
  expect(resolveSelectableModelId(catalog, provider, typed)).toBe(id);
});

test("a key keeps everything behind its first mark as the model", () => {
  expect(parseModelOptionKey("azure-openai-responses::a::b")).toEqual({
    provider: "azure",
    modelId: "a::b",
  });
  // The mark at position 0 leaves no provider before it.
  expect(parseModelOptionKey("::a")).toBeNull();
});

test.each([
  ["the wished one", "deep.one", "deep.one"],
  ["the wished one without its vendor", "vendor/deep.one", "deep.one"],
  ["the recommended one", "unknown", "star"],
])("a connection begins with %s", (_, preferred, id) => {
  // "star" stands last, so it can't be mistaken for the fallback to the first entry.
  const listed = [...catalog, model("star", "Star", { recommended: true })];
  expect(pickCatalogModelId(listed, "p", preferred)).toBe(id);
});
