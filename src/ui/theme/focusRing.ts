/** Android shows by itself which control the keyboard has reached. */
export {};
