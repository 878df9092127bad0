export { Namespace, QName } from "../../language/xml/names";
export { XML } from "../../language/xml/XML";
export { XMLList } from "../../language/xml/XMLList";
