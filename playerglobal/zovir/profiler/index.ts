export { Telemetry } from "../../air/sampler";
