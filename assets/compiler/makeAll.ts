import { buildAssets } from "./buildAssets";
import { tellingFaults } from "./elsewhere";

/* Makes the files that the page loads in the folder that it is given. */

await tellingFaults(() => buildAssets(process.argv[2]));
