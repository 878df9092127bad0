import { AS3Object } from "../kernel/AS3Object";
import { toText } from "../kernel/conversions";
import { register } from "../kernel/register";
import type { Method } from "../kernel/types";
import { XML } from "../language/xml/XML";
import { toPageValue } from "./pageValues";

type PageFunction = (...values: readonly unknown[]) => unknown;

const CDATA = /<!\[CDATA\[(.*?)\]\]>/s;
const FUNCTION_BODY = /\bfunction\b[^{]*\{(.*)\}/s;

/**
 * Connects the program with the page around it. The page sees the program as an `object` element in
 * its head, which holds the functions that the program offers.
 */
export class ExternalInterface extends AS3Object {
  /** The id of the element; it counts until the first call or callback makes that. */
  static objectID: string | null = null;
  private static __DOM_ELEMENT: HTMLObjectElement | null = null;

  static {
    register(ExternalInterface, "zovir.external::ExternalInterface");
  }

  static get available(): boolean {
    return true;
  }

  /** The page calls the closure with values as they are, and gets its answer as a plain value. */
  static addCallback(functionName: string, closure: Method): void {
    const value: PageFunction = (...values) => toPageValue((closure as PageFunction)(...values));
    // Some names, like "data", are the element's own and would make a text of the function.
    Object.defineProperty(ExternalInterface.__init(), functionName, { configurable: true, value });
  }

  /**
   * Calls a function of the page by its name, or runs a text of the program's own as the body of a
   * function whose parameters are `__arg0`, `__arg1` … Whatever came from outside the program belongs
   * into the arguments, never into the text. Null tells that the page could not do it.
   */
  static override call(functionName: string | XML, ...args: readonly unknown[]): unknown {
    ExternalInterface.__init();
    const values = args.map((value) => toPageValue(value));
    const parameters = args.map((_, i) => `__arg${i}`);
    try {
      const named = typeof functionName === "string" ? findPageFunction(functionName) : null;
      return (named ?? newFunction(parameters, bodyOf(functionName, parameters)))(...values);
    } catch {
      return null;
    }
  }

  private static __init(): HTMLObjectElement {
    ExternalInterface.__DOM_ELEMENT ??= addElement(toText(ExternalInterface.objectID));
    return ExternalInterface.__DOM_ELEMENT;
  }
}

function addElement(id: string | null): HTMLObjectElement {
  const element = document.createElement("object");
  if (id !== null) element.id = id;
  document.head.append(element);
  return element;
}

/** Pages may forbid code that is made at run time, but their functions can still be called. */
function findPageFunction(path: string): PageFunction | null {
  let owner: unknown;
  let value: unknown = globalThis;
  for (const name of path.split(".")) {
    owner = value;
    value = (owner as Record<string, unknown> | null | undefined)?.[name];
  }
  return typeof value === "function" ? value.bind(owner) : null;
}

function newFunction(parameters: readonly string[], body: string): PageFunction {
  return new Function(...parameters, body) as PageFunction;
}

/** A name or an expression answers its value; statements answer what they return themselves. */
function bodyOf(code: string | XML, parameters: readonly string[]): string {
  const text = code instanceof XML ? textOf(code) : String(code);
  const section = code instanceof XML ? CDATA.exec(text) : null;
  const content = section ? section[1] : text;
  const body = FUNCTION_BODY.exec(content)?.[1] ?? content;
  if (section || /[={]|return/.test(body)) return body;
  return `return ${body}${body.includes("(") ? "" : `(${parameters.join()})`}`;
}

function textOf(xml: XML): string {
  const [first] = xml.text();
  return first ? first.__getValue() : xml.toXMLString();
}
