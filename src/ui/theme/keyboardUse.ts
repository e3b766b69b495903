/** Android shows by itself which control the keyboard has reached, and lets it press all of them. */
export {};
