/*
 * Names of settings panels; `DEFAULT` equals the default argument of `Security.showSettings`,
 * which ignores whatever panel it is given.
 */
import { register } from "../kernel/register";

export class SecurityPanel {
  static readonly CAMERA = "camera";
  static readonly DEFAULT = "default";
  static readonly DISPLAY = "display";
  static readonly LOCAL_STORAGE = "localStorage";
  static readonly MICROPHONE = "microphone";
  static readonly PRIVACY = "privacy";
  static readonly SETTINGS_MANAGER = "settingsManager";

  static {
    register(SecurityPanel, "zovir.system::SecurityPanel");
  }
}
