/** Asks a model server for its models. Only the latest question is answered. */

export interface ModelProbeState {
  /** What the last successful probe found. */
  models: string[];
  /** The address that was asked. */
  baseUrl: string | null;
  probing: boolean;
}

export const initialModelProbeState: ModelProbeState = {
  models: [],
  baseUrl: null,
  probing: false,
};

interface Probe {
  baseUrl: string;
  apiKey: string;
  request: (server: { baseUrl: string; apiKey?: string }) => Promise<{ models: string[] }>;
  onSuccess: (models: string[]) => void;
  onError: (failure: unknown) => void;
}

export function createModelProbe(onProbeState: (state: ModelProbeState) => void) {
  let generation = 0;
  /** A probe under way ends unheard. */
  const invalidate = () => {
    generation += 1;
  };
  const reset = () => {
    invalidate();
    onProbeState(initialModelProbeState);
  };
  const probe = async ({ baseUrl: typed, apiKey, request, onSuccess, onError }: Probe) => {
    const baseUrl = typed.trim();
    if (baseUrl === "") return;
    invalidate();
    const own = generation;
    onProbeState({ ...initialModelProbeState, probing: true });
    const key = apiKey.trim();
    try {
      const { models } = await request({ baseUrl, ...(key && { apiKey: key }) });
      if (own !== generation) return;
      onProbeState({ models, baseUrl, probing: false });
      onSuccess(models);
    } catch (failure) {
      if (own !== generation) return;
      onProbeState(initialModelProbeState);
      onError(failure);
    }
  };
  return { invalidate, reset, probe };
}
