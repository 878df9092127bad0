export { profile, showRedrawRegions, Telemetry } from "../../air/sampler";
