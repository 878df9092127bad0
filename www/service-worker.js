// Browsers offer to install a page only if it has a handler for this; every request goes its way.
self.addEventListener("fetch", () => {});
