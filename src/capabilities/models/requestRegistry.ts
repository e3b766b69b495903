/**
 * What one screen asks of another. A route can carry neither lists nor functions, so it carries the
 * id under which they wait here. After a restart of the app an id finds nothing.
 */
export interface RequestRegistry<Request> {
  open: (request: Request) => string;
  get: (id: string) => Request | undefined;
  close: (id: string | undefined) => void;
}

export function createRequestRegistry<Request>(): RequestRegistry<Request> {
  const requests = new Map<string, Request>();
  let last = 0;
  return {
    open(request) {
      last += 1;
      requests.set(String(last), request);
      return String(last);
    },
    get: (id) => requests.get(id),
    close: (id = "") => void requests.delete(id),
  };
}
