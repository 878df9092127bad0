/** What the page's second script uses of the first one, by module. The build fills it in. */
export const lent: Readonly<Record<string, object>> = {};
