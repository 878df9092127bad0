export { XMLDocument } from "../../language/rare/xml/XMLDocument";
export { XMLNode, XMLNodeType } from "../../language/rare/xml/XMLNode";
export { XMLParser, XMLTag } from "../../language/rare/xml/XMLParser";
export { Namespace, QName } from "../../language/xml/names";
export { XML } from "../../language/xml/XML";
export { XMLList } from "../../language/xml/XMLList";
