/** Makes the runtime filter of each kind for one version of the GPU interface. */
export abstract class WFilterManager {}
