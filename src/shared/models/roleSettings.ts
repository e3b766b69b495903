/**
 * The models of one role, as they are being edited. A change shows at once and is sent in the order
 * in which it was made; when one is refused, what the service last confirmed comes back.
 */
import { modelRoleChoiceKey } from "@/contract/models/choices";
import type { ModelCatalogEntry } from "@/contract/models/records";
import type {
  ModelRoleChoice,
  ModelRoleSettings,
  ModelRoleUpdate,
  ModelRoleView,
} from "@/contract/models/roles";
import { createStore } from "../state/store";

export interface ModelRoleState {
  settings: ModelRoleView | null;
  /** The models that may fill the role. */
  catalog: readonly ModelCatalogEntry[];
  busy: boolean;
  /** The last load has failed, and nothing can be changed until one succeeds. */
  stale: boolean;
  error: string | null;
}

interface RoleApi {
  load: () => Promise<ModelRoleView>;
  catalog: () => Promise<readonly ModelCatalogEntry[]>;
  /** Gives what the service holds afterwards. */
  save: (patch: ModelRoleUpdate) => Promise<ModelRoleView>;
}

/** Makes a change of the settings that are shown when its turn comes, if there is one to make. */
export type RolePatchMaker = (settings: ModelRoleView) => ModelRoleUpdate | undefined;

export type ModelRoleStore = ReturnType<typeof createModelRoleSettings>;

interface SaveChain {
  tail: Promise<void>;
  failures: number;
}

/** Of all stores: one that is made anew for the same role waits for the saves of the one before. */
const chains = new Map<string, SaveChain>();

const NO_MODELS: readonly ModelCatalogEntry[] = [];

const messageOf = (failure: unknown, fallback: string) =>
  (failure instanceof Error && failure.message) || fallback;

/** `key` names whose role it is, and which one. */
export function createModelRoleSettings(
  api: RoleApi,
  key: string,
  initial?: Pick<ModelRoleState, "catalog"> & { settings: ModelRoleView },
) {
  const state = createStore<ModelRoleState>({
    settings: initial?.settings ?? null,
    catalog: initial?.catalog ?? NO_MODELS,
    busy: !initial,
    stale: false,
    error: null,
  });
  const publish = (change: Partial<ModelRoleState>) => state.set({ ...state.get(), ...change });
  let confirmed = initial?.settings ?? null;
  let generation = 0;
  let latestLoad: Promise<void> | undefined;

  const read = async () => {
    generation += 1;
    const own = generation;
    publish({ busy: true, error: null });
    try {
      await chains.get(key)?.tail;
      const [settings, catalog] = await Promise.all([api.load(), api.catalog()]);
      if (own !== generation) return;
      confirmed = settings;
      publish({ settings, catalog, busy: false, stale: false });
    } catch (failure) {
      if (own !== generation) return;
      publish({ busy: false, stale: true, error: messageOf(failure, "Could not load models") });
    }
  };
  const load = () => {
    latestLoad = read();
    return latestLoad;
  };

  const send = async (patch: ModelRoleUpdate, chain: SaveChain, since: number) => {
    try {
      confirmed = await api.save(patch);
    } catch (failure) {
      chain.failures += 1;
      // A load since then has brought newer settings.
      if (since !== generation) return;
      publish({ settings: confirmed, error: messageOf(failure, "Could not save models") });
    }
  };
  const save = async (change: ModelRoleUpdate | RolePatchMaker) => {
    for (let waited: unknown; state.get().busy && latestLoad !== waited; ) {
      waited = latestLoad;
      await latestLoad;
    }
    const { settings, busy, stale } = state.get();
    if (busy || stale || !settings) return;
    const patch = typeof change === "function" ? change(settings) : change;
    if (!patch) return;
    const since = generation;
    publish({ settings: { ...settings, ...patch }, error: null });

    const chain = chains.get(key) ?? { tail: Promise.resolve(), failures: 0 };
    const { failures } = chain;
    // What was built on a refused change goes with it.
    const own = chain.tail.then(() =>
      failures === chain.failures ? send(patch, chain, since) : undefined,
    );
    chain.tail = own;
    chains.set(key, chain);
    await own;
    if (chain.tail === own) chains.delete(key);
  };
  return { subscribe: state.subscribe, snapshot: state.get, load, save };
}

/** All models of a role in their order, the primary one first. */
export const roleList = ({ primary, backups }: ModelRoleSettings): ModelRoleChoice[] =>
  primary ? [primary, ...backups] : backups;

/** Turns an edited list back into a change. An unmoved primary model keeps its thinking level. */
export function modelRoleListPatch(
  { primary }: ModelRoleSettings,
  list: readonly ModelRoleChoice[],
): ModelRoleUpdate {
  if (!primary) return { backups: [...list] };
  const [first = null, ...backups] = list;
  const isSame = first && modelRoleChoiceKey(first) === modelRoleChoiceKey(primary);
  return isSame ? { backups } : { primary: first, backups };
}
