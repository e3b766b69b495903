/*
 * Gives a component the model settings of one role, together with the store that loads and saves
 * them. The hook memoises the store on server, user, space, scope and role, an effect starts the
 * load, and each new snapshot of the store renders the component again. The store reaches the
 * server through the calls built below, which share one captured request context.
 */
import { useEffect, useMemo, useSyncExternalStore } from "react";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import { currentApiBase } from "@/client/server/apiBase";
import { type ApiRequestContext, captureApiRequestContext } from "@/client/server/requestContext";
import type { SettingsScope } from "@/contract/base/records";
import type { ModelCredential } from "@/contract/models/records";
import type { ModelRole } from "@/contract/models/roles";
import { t } from "@/i18n/translate";
import { createModelRoleSettings } from "@/shared/models/roleSettings";

export type RoleStore = ReturnType<typeof useRoleStore>;

export interface RoleOwner {
  userId: string;
  spaceId: string;
  scope: SettingsScope;
  modelRole: ModelRole;
}

/** The models of one role. They are read again when the connections change. */
export function useRoleStore(owner: RoleOwner, connections: readonly ModelCredential[]) {
  const { userId, spaceId, scope, modelRole: role } = owner;
  const server = currentApiBase();
  const made = useMemo(() => {
    const calls = roleCalls({ userId, spaceId, scope, modelRole: role });
    // Serialised as an array, so that the borders between the parts stay visible: "a", "bc" and
    // "ab", "c" give different keys.
    const key = JSON.stringify([server, userId, spaceId, scope, role]);
    return { store: createModelRoleSettings(calls, key), readConnections: calls.connections };
  }, [server, userId, spaceId, scope, role]);
  const { store } = made;
  // Which of them is the default follows from the roles, and offers no other models.
  const offered = JSON.stringify(connections.map(({ isDefault, ...connection }) => connection));
  // An empty list serialises to "[]", which is truthy, so the load runs then, too. Comparing text
  // instead of the array keeps a new array with equal content from loading again.
  useEffect(() => {
    if (offered) void store.load();
  }, [store, offered]);
  const state = useSyncExternalStore(store.subscribe, store.snapshot, store.snapshot);
  return { ...made, role, state };
}

/** All calls go to the server, the session and the space in which the role was opened. */
function roleCalls({ userId: expectedUserId, spaceId, scope, modelRole: role }: RoleOwner) {
  let captured: Promise<ApiRequestContext> | undefined;
  const context = async () => {
    // The promise is stored before it is awaited, so calls that start together share one capture.
    captured ??= captureApiRequestContext(spaceId);
    try {
      return { requestContext: await captured };
    } catch (failure) {
      // A failed capture is forgotten, or each later call would fail with the same rejection.
      captured = undefined;
      throw failure;
    }
  };
  const told = async <T>(fallback: string, request: () => Promise<T>) => {
    try {
      return await request();
    } catch (failure) {
      throw new Error(errorText(failure, fallback));
    }
  };
  const asked = { role, expectedUserId };
  return {
    load: () =>
      told(t("Could not load models"), async () =>
        rpc("models/role", { ...asked, scope }, await context()),
      ),
    catalog: () =>
      told(t("Could not load models"), async () => rpc("models/forRole", asked, await context())),
    // The scope stands after the patch, so a patch can't replace it.
    save: (patch: object) =>
      told(t("Could not save models"), async () =>
        rpc("models/setRole", { ...asked, ...patch, scope }, await context()),
      ),
    // Unlike the other three, this passes a failure on unchanged and sends no expected user.
    connections: async () => rpc("models/credentials", {}, await context()),
  };
}
