/** The ways from the models to the screens that pick one and that connect a provider. */
import { type Href, router } from "expo-router";
import { useEffect, useMemo, useRef } from "react";
import type { ModelCredential } from "@/contract/models/records";
import type { ProviderChoice } from "@/shared/models/providerChoices";
import type { SettingsTarget } from "../settingsTarget";
import {
  closeModelConnection,
  type ModelConnectionRequest,
  modelConnectionRoute,
  openModelConnection,
} from "./connection/modelConnectionRequests";
import {
  closeModelPicker,
  type ModelPickerRequest,
  modelPickerRoute,
  openModelPicker,
} from "./picker/modelPickerRequests";

/**
 * What the caller decides about a new connection; provider, credential and target are filled in by
 * the routes.
 */
export type ConnectExtra = Pick<ModelConnectionRequest, "makeDefault" | "onConnected">;

export interface ModelRoutes {
  /**
   * Goes to the picker at once, while pickerRoute only prepares the request and leaves the
   * navigation to the caller.
   */
  openPicker: (request: ModelPickerRequest) => void;
  /** For a screen that makes way for the picker. */
  pickerRoute: (request: ModelPickerRequest) => Href;
  connectRoute: (provider: ProviderChoice, extra: ConnectExtra) => Href;
  manage: (connection: ModelCredential) => void;
}

/** Holds one request of each kind, and lets go of them when the screen goes. */
export function useModelRoutes(target: SettingsTarget): ModelRoutes {
  // Refs, because the ids must outlive a change of target and must not cause a render.
  const pickerId = useRef<string>(undefined);
  const connectionId = useRef<string>(undefined);
  // With no dependencies the cleanup runs when the screen unmounts, and reads the refs only then,
  // so it closes the requests opened last.
  useEffect(
    () => () => {
      closeModelPicker(pickerId.current);
      closeModelConnection(connectionId.current);
    },
    [],
  );
  return useMemo(() => {
    const pickerRoute = (request: ModelPickerRequest) => {
      // The earlier request is closed before its id is overwritten; afterwards nothing here could
      // reach it. A route made before therefore no longer has its request.
      closeModelPicker(pickerId.current);
      pickerId.current = openModelPicker(request);
      return modelPickerRoute(pickerId.current);
    };
    const connectionRoute = (request: Omit<ModelConnectionRequest, "target">) => {
      closeModelConnection(connectionId.current);
      // Each connection request gets the target here, which is why the memo depends on it.
      connectionId.current = openModelConnection({ ...request, target });
      return modelConnectionRoute(connectionId.current);
    };
    return {
      pickerRoute,
      openPicker: (request) => router.push(pickerRoute(request)),
      // A null credential marks a request without an existing connection, where manage passes the
      // id of one.
      connectRoute: ({ id: provider, baseUrl }, extra) =>
        connectionRoute({ provider, baseUrl, credentialId: null, ...extra }),
      manage: ({ provider, id: credentialId }) =>
        router.push(connectionRoute({ provider, credentialId, makeDefault: false })),
    };
  }, [target]);
}
