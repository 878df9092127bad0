/*
 * Passes the application's network changes on to its own listeners and describes the connection as
 * a single interface. The shared instance comes from the networkInfo getter, and its constructor
 * subscribes to the application, so changes are heard from the first access on.
 */
import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import { lazy } from "../../kernel/definitions";
import { Error } from "../../kernel/errors/Error";
import { SecurityError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { Vector$zovir_DOT_net_DOT_NetworkInterface } from "../../language/vector/typedVectors";
import { NetworkInterface } from "../../services/network/interfaces";
import { Security } from "../../services/Security";
import { NativeApplication } from "./NativeApplication";

/** Tells when the device goes online or offline, and which of both it is. */
export class NetworkInfo extends EventDispatcher {
  static readonly isSupported = true;

  static {
    register(NetworkInfo, "zovir.net::NetworkInfo");
  }

  constructor() {
    super();
    const application = NativeApplication.nativeApplication;
    application.addEventListener(Event.NETWORK_CHANGE, this.onNetworkChange);
  }

  static get networkInfo(): NetworkInfo {
    // Checked on every access, before the instance is looked up or made, so code in another
    // sandbox gets error 3205 even if the instance exists.
    if (Security.sandboxType !== Security.APPLICATION) Error.throwError(SecurityError, 3205);
    return lazy(NetworkInfo, "networkInfo", () => new NetworkInfo());
  }

  /** One interface stands for all: a page only knows whether it is online. */
  findInterfaces(): Vector$zovir_DOT_net_DOT_NetworkInterface {
    // The online state is read at the time of the call; a list fetched earlier does not follow
    // later changes.
    const outside = Object.assign(new NetworkInterface(), { active: navigator.onLine });
    return Vector$zovir_DOT_net_DOT_NetworkInterface.from([outside]);
  }

  onNetworkChange(event: Event): void {
    this.dispatchEvent(strict(event, Event)!);
  }
}
