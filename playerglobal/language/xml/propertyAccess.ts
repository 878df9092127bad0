import type { Method } from "../../kernel/types";

/** What stands behind `xml["@id"]`, `xml.level`, `list[0]` and the like. */
export interface NamedValues {
  __get(name: string): unknown;
  __set(name: string, value: unknown): void;
  __has(name: string): boolean;
  __delete(name: string): void;
}

/**
 * Gives `XML` and `XMLList` their children and attributes as properties. Members of the class come
 * first when reading; since all of them are methods, every write means a child or attribute.
 */
export const propertyAccess: ProxyHandler<NamedValues> = {
  get(self, key) {
    if (typeof key === "symbol") return Reflect.get(self, key);
    if (!isMember(self, key)) return self.__get(key);
    const member = Reflect.get(self, key);
    return key === "text" || key === "name" ? new Proxy(member, methodOrElements[key]) : member;
  },
  set(self, key, value) {
    if (typeof key === "symbol") return Reflect.set(self, key, value);
    self.__set(key, value);
    return true;
  },
  has: (self, key) =>
    typeof key === "symbol" ? key in self : isMember(self, key) || self.__has(key),
  deleteProperty(self, key) {
    if (typeof key === "string" && !isMember(self, key)) self.__delete(key);
    // Anything else makes `delete` throw in strict code, also where there was nothing to delete.
    return true;
  },
  ownKeys: () => [],
  // For `Object.hasOwn`.
  getOwnPropertyDescriptor(self, key) {
    if (typeof key === "symbol") return Reflect.getOwnPropertyDescriptor(self, key);
    return self.__has(key) ? { value: self.__get(key), configurable: true } : undefined;
  },
};

function isMember(self: NamedValues, key: string): boolean {
  return key in self && key !== "__proto__";
}

type BoundTo = Method & { BoundThis: NamedValues };

/** `text` and `name` are methods and may be elements too. What is read there serves as both. */
const methodOrElements = { text: elementsBeside("text"), name: elementsBeside("name") };

function elementsBeside(name: string): ProxyHandler<BoundTo> {
  const elementsOf = (method: BoundTo): object => method.BoundThis.__get(name) as object;
  return {
    get: (method, key) => Reflect.get(elementsOf(method), key),
    set: (method, key, value) => Reflect.set(elementsOf(method), key, value),
    has: (method, key) => Reflect.has(elementsOf(method), key),
    deleteProperty: (method, key) => Reflect.deleteProperty(elementsOf(method), key),
    getPrototypeOf: (method) => Reflect.getPrototypeOf(elementsOf(method)),
  };
}
