/** On a device a finger presses only what it has touched. See the browser's twin. */
export {};
