/**
 * Lets what stands below the screens open one of them. The frame of the app says how, because only
 * it knows the router.
 */
let open: (path: string) => void = () => {};

export const openRoute = (path: string) => open(path);

export function configureRoutes(openPath: (path: string) => void) {
  open = openPath;
}
