import { register, trace } from "zovir/model";
import { XML, type XMLList } from "zovir/xml";

type Fields = Record<string, unknown>;
type ItemClass = new (node?: XML) => BaseData;
type Conversion = (text: string) => unknown;

/**
 * A record that is read from XML, JSON or a line of text. It takes what the source names, besides the
 * fields that its class declares.
 *
 * The constructor may fill it at once, before initialisers of a subclass run: subclasses declare fields
 * with "!" and set their defaults on the prototype. For a field "items" that is to hold records, a
 * field "items_type" holds their class.
 */
export class BaseData {
  static readonly defaultDelim = ";";

  id = -1;
  myServerAction: string | null = null;
  /** The fields that `toStr`, `fromStr` and `toXml` use, in this order. */
  outXmlProps: string[] = [];

  static {
    register(BaseData, "VurArev.GameTemplate::BaseData", { dynamic: true });
  }

  constructor(xml: XML | null = null) {
    if (xml) this.fromXml(xml);
  }

  static findById<T extends { readonly id: number }>(list: readonly T[], id: number): T | null {
    return list.find((each) => Number(each.id) === Number(id)) ?? null;
  }

  /** With `simple`, the class converts each node's text, as Number does; without one it stays. */
  static fromXmlArray(
    nodes: XMLList,
    itemClass: ItemClass | Conversion | null = null,
    simple = false,
    callHook = true,
  ): unknown[] {
    const convert = (itemClass ?? String) as Conversion;
    const Item = (itemClass ?? BaseData) as ItemClass;
    return Array.from(nodes, (node) =>
      simple ? convert(node.toString()) : new Item().fromXml(node, false, callHook),
    );
  }

  /** Groups of elements are read as if their elements stood outside of them. */
  fromXml(xml: XML, nested = false, callHook = true): this {
    for (const node of xml.elements()) {
      const name = this.goodPropName(node.localName() ?? "");
      const type = node.attribute("type").toString();
      if (node.attribute("nil").toString() === "true" || (nested && name === "id")) continue;
      if (type === "array") this.readArray(name, node);
      else if (node.hasComplexContent()) this.fromXml(node, true);
      else this.trySetting(name, node.toString(), type);
    }
    if (!nested && callHook) this.onInitData();
    return this;
  }

  fromJson(text: string): this {
    trace(`json=${text}`);
    return this.fromObj(JSON.parse(text));
  }

  fromObj(source: object): this {
    for (const [key, value] of Object.entries(source)) {
      this.trySetting(this.goodPropName(key), value);
    }
    this.onInitData();
    return this;
  }

  toXml(): XML {
    const item = new XML("<item/>");
    const children = item as unknown as Fields;
    for (const name of this.outXmlProps) children[name] = this.textOf(name);
    return item;
  }

  toStr(delimiter = BaseData.defaultDelim): string {
    return this.outXmlProps.map((name) => this.textOf(name)).join(delimiter);
  }

  fromStr(text: string, delimiter = BaseData.defaultDelim): this {
    const pieces = text.split(delimiter);
    this.outXmlProps.forEach((name, i) => {
      this.fields[name] = pieces[i];
    });
    return this;
  }

  /** Called when all of a source has been read. */
  protected onInitData(): void {}

  onInitData_public(): void {
    this.onInitData();
  }

  protected goodPropName(name: string): string {
    return name.replaceAll("-", "_");
  }

  protected setMyProperty(name: string, value: unknown, _type: string | null = null): void {
    const isSwitch = typeof this.fields[name] === "boolean";
    const isWord = value === "true" || value === "false";
    this.fields[name] = isSwitch && isWord ? value === "true" : value;
  }

  private get fields(): Fields {
    return this as unknown as Fields;
  }

  private textOf(name: string): string {
    return String(this.fields[name] ?? "");
  }

  private readArray(name: string, node: XML): void {
    const itemClass = (this.fields[`${name}_type`] ?? null) as ItemClass | null;
    this.fields[name] = BaseData.fromXmlArray(node.elements(), itemClass, itemClass === null);
  }

  /** A value that does not fit is left out, and the others are set all the same. */
  private trySetting(name: string, value: unknown, type: string | null = null): void {
    try {
      this.setMyProperty(name, value, type);
    } catch (error) {
      trace(`"${name}" was not set: ${error}`);
    }
  }
}
