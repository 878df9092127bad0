/*
 * Answers programs that want to install or update something without doing either. Digests come
 * back as null, and the installing and updating methods have empty bodies.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import { AS3Object } from "../../kernel/AS3Object";
import { abstractConstants } from "../../kernel/constants";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import { XML } from "../../language/xml/XML";

/* A page installs nothing. */

export const ApplicationInstallerMode = abstractConstants(
  "zovir.system::ApplicationInstallerMode",
  {
    INSTALL_ONLY: "install_only",
    SHORTCUTS_ONLY: "shortcuts_only",
    INSTALL_WITH_SHORTCUTS: "install_with_shortcuts",
  },
);

export class ApplicationInstaller extends AS3Object {
  /**
   * Stays false after install as well, since that method changes nothing.
   */
  readonly isInstalled: boolean = false;

  static {
    register(ApplicationInstaller, "zovir.system::ApplicationInstaller");
  }

  static stringsDigest(strings: XML | null): string | null {
    // Called for its check alone: the result is dropped, and any argument that passes gets null.
    strict(strings, XML);
    return null;
  }

  static iconDigest(icon: ByteArray | null): string | null {
    strict(icon, ByteArray);
    return null;
  }

  install(_mode: string = ApplicationInstallerMode.INSTALL_WITH_SHORTCUTS): void {}
}

export const SystemUpdaterType = abstractConstants("zovir.system::SystemUpdaterType", {
  SYSTEM: "system",
});

export class SystemUpdater extends EventDispatcher {
  static {
    register(SystemUpdater, "zovir.system::SystemUpdater");
  }

  /**
   * Neither this nor cancel dispatches an event, so code that waits for progress or an error hears
   * nothing from them.
   */
  update(_type: string): void {}
  cancel(): void {}
}
