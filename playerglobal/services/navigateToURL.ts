import { logError } from "../kernel/log";
import { registerFunctions } from "../kernel/register";
import { as, strict } from "../kernel/typeTests";
import { parseURL } from "../kernel/utils/url";
import { URLRequestMethod } from "./constants";
import { URLRequest } from "./URLRequest";
import { pairsOf, setVariable, URLVariables } from "./URLVariables";

const METHODS: ReadonlySet<string> = new Set(Object.values(URLRequestMethod));

/** Addresses come from texts too; these would run inside the page. */
const SCRIPT_SCHEMES = new Set(["javascript:", "vbscript:", "data:"]);

/** Opens an address in a window, by a form that lives only as long as the call. */
export function navigateToURL(request: URLRequest | null, window: string | null = null): void {
  const target = as(window, String) || "_blank";
  const source = strict(request, URLRequest);
  if (source === null) return;
  const url = source.url ?? "";
  if (SCRIPT_SCHEMES.has(parseURL(url, document.baseURI)?.protocol ?? "")) {
    logError(`Refused to open "${url}".`);
    return;
  }
  const asked = (source.method ?? "").toUpperCase();
  const method = METHODS.has(asked) ? asked : URLRequestMethod.GET;
  submit(method, url, target, fieldsOf(source, method, url));
}

/** The fields of a form replace the query of its address, which therefore joins them. */
function fieldsOf({ data }: URLRequest, method: string, url: string): object {
  const fields =
    typeof data === "object" && data !== null ? data : new URLVariables(as(data, String));
  if (method !== URLRequestMethod.GET) return fields;
  for (const [name, value] of Object.entries(new URLVariables(queryOf(url)))) {
    setVariable(fields, name, value);
  }
  return fields;
}

function queryOf(url: string): string {
  const at = url.indexOf("?");
  return at < 0 ? "" : url.slice(at).split("#")[0];
}

function submit(method: string, url: string, target: string, fields: object): void {
  const form = document.createElement("form");
  form.method = method;
  form.action = url;
  form.target = target;
  for (const [name, value] of pairsOf(fields)) {
    const field = document.createElement("input");
    field.type = "hidden";
    field.name = name;
    field.value = value;
    form.append(field);
  }
  document.body.append(form);
  // A field named "submit" hides the form's own method.
  HTMLFormElement.prototype.submit.call(form);
  form.remove();
}

registerFunctions("zovir.net", { navigateToURL });
