/** Requests to pick a model. Each is answered once. */
import type { Href } from "expo-router";
import type { ModelChoice } from "@/shared/models/modelChoices";
import { createRequestRegistry } from "../requestRegistry";

export interface ModelPickerRequest {
  title: string;
  selectedKey: string;
  choices: readonly ModelChoice[];
  /** Lead on to connecting a provider. */
  connectChoices?: readonly ModelChoice[];
  /** A screen to show in place of the picker; without one, the choice is made. */
  continueTo?: (choice: ModelChoice) => Href | undefined;
  onSelect: (choice: ModelChoice) => void;
}

const requests = createRequestRegistry<ModelPickerRequest>();

export const { open: openModelPicker, get: modelPickerRequest, close: closeModelPicker } = requests;

export const modelPickerRoute = (requestId: string): Href => ({
  pathname: "/model-picker",
  params: { requestId },
});

/** Gives the screen that follows, or whether the choice was made. */
export function selectPickerModel(id: string, key: string): Href | boolean {
  const request = requests.get(id);
  const choices = [...(request?.choices ?? []), ...(request?.connectChoices ?? [])];
  const choice = choices.find((each) => each.key === key);
  if (!request || !choice) return false;
  requests.close(id);
  const next = request.continueTo?.(choice);
  if (!next) request.onSelect(choice);
  return next ?? true;
}
