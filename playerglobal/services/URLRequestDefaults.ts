/*
 * Stores request settings and login credentials in static fields that the whole program shares.
 * Every public getter and setter passes its value through `allowed`, which throws a security error
 * unless the content runs in the application sandbox. Setters do this before they store, so a
 * refused call leaves the old value in place. The two `init` methods are not guarded.
 */
import { Error } from "../kernel/errors/Error";
import { RangeError, SecurityError } from "../kernel/errors/topLevel";
import { register } from "../kernel/register";
import { as } from "../kernel/typeTests";
import { Security } from "./Security";

/**
 * Either part is null when `as` does not accept the value as a string.
 */
interface Credentials {
  readonly user: string | null;
  readonly pw: string | null;
}

/** Settings that a program may keep here. Requests go by the web view's own. */
export class URLRequestDefaults {
  static readonly kApplicationFeatureSecurityError = 3205;

  private static _followRedirects = true;
  private static _manageCookies = true;
  private static _authenticate = true;
  private static _useCache = true;
  private static _cacheResponse = true;
  private static _idleTimeout = 0;
  /**
   * Null until a program sets one; the getter then answers with the browser's own.
   */
  private static _userAgent: string | null = null;
  /**
   * Static methods exist before static fields are filled, so the call works at this point. The map
   * is keyed by host name, and a second entry for a host replaces the first.
   */
  private static readonly _loginCredentials = URLRequestDefaults.initLoginCredentials();

  static {
    register(URLRequestDefaults, "zovir.net::URLRequestDefaults");
  }

  static initLoginCredentials(): Map<string | null, Credentials> {
    return new Map();
  }

  static initUA(): string {
    return navigator.userAgent;
  }

  /**
   * Reading is guarded like writing, so even a look at the default throws outside the application
   * sandbox.
   */
  static get followRedirects(): boolean {
    return allowed(URLRequestDefaults._followRedirects);
  }
  static set followRedirects(value: boolean) {
    URLRequestDefaults._followRedirects = allowed(Boolean(value));
  }

  static get manageCookies(): boolean {
    return allowed(URLRequestDefaults._manageCookies);
  }
  static set manageCookies(value: boolean) {
    URLRequestDefaults._manageCookies = allowed(Boolean(value));
  }

  static get authenticate(): boolean {
    return allowed(URLRequestDefaults._authenticate);
  }
  static set authenticate(value: boolean) {
    URLRequestDefaults._authenticate = allowed(Boolean(value));
  }

  static get useCache(): boolean {
    return allowed(URLRequestDefaults._useCache);
  }
  static set useCache(value: boolean) {
    URLRequestDefaults._useCache = allowed(Boolean(value));
  }

  static get cacheResponse(): boolean {
    return allowed(URLRequestDefaults._cacheResponse);
  }
  static set cacheResponse(value: boolean) {
    URLRequestDefaults._cacheResponse = allowed(Boolean(value));
  }

  static get idleTimeout(): number {
    return allowed(URLRequestDefaults._idleTimeout);
  }
  static set idleTimeout(value: number) {
    // The sandbox is checked before the range: other content gets the security error even for a
    // negative time. In the application sandbox -1 gives error 2006 and keeps the earlier time,
    // while 0 is accepted.
    const time = allowed(Number(value));
    if (time < 0) Error.throwError(RangeError, 2006);
    URLRequestDefaults._idleTimeout = time;
  }

  static get userAgent(): string | null {
    return allowed(URLRequestDefaults._userAgent) || URLRequestDefaults.initUA();
  }
  static set userAgent(value: string | null) {
    URLRequestDefaults._userAgent = allowed(as(value, String));
  }

  static setLoginCredentialsForHost(hostname: string, user: string, password: string): void {
    // Checked before the map is touched, so a refused call adds no entry.
    const credentials = allowed({ user: as(user, String), pw: as(password, String) });
    URLRequestDefaults._loginCredentials.set(as(hostname, String), credentials);
  }
}

/** Passes the value on, to the application's own content only. */
function allowed<T>(value: T): T {
  // Read anew on each call. The generic type lets a getter or setter wrap its value without a
  // cast.
  if (Security.sandboxType === Security.APPLICATION) return value;
  return Error.throwError(SecurityError, URLRequestDefaults.kApplicationFeatureSecurityError);
}
