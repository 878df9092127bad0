const nothing = (): void => {};

/** Called once each, in this order, just before the stage is made; a page may replace them. */
export const logger = { startProject: nothing };
export const env = { restore: nothing };
