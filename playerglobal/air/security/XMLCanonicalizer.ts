import { AS3Object } from "../../kernel/AS3Object";
import { Error } from "../../kernel/errors/Error";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { XML } from "../../language/xml/XML";
import { XMLList } from "../../language/xml/XMLList";
import { service } from "../services";

/** Writes documents in the one form that is signed. */
export class XMLCanonicalizer extends AS3Object {
  static {
    register(XMLCanonicalizer, "zovir.security::XMLCanonicalizer");
  }

  CanonicalizeXML(xml: XML | null): string {
    const text = plainTextOf(strict(xml, XML)!);
    const result = service("signatures").canonicalize(text);
    if (result !== null) return result;
    throw new Error(`error encountered while canonicalizing ${text}`);
  }

  /** Does no more than write empty elements with an end tag. */
  CanonicalizeXMLList(list: XMLList | null): string {
    const text = plainTextOf(strict(list, XMLList)!);
    return text.replace(
      /<([^>]*?)\/>/gs,
      (_, tag: string) => `<${tag}></${tag.split(/[/\s]/)[0]}>`,
    );
  }
}

/** Without the line breaks that are for readers. */
function plainTextOf(xml: XML | XMLList): string {
  const { prettyPrinting } = XML;
  XML.prettyPrinting = false;
  try {
    return xml.toXMLString();
  } finally {
    XML.prettyPrinting = prettyPrinting;
  }
}

export class XMLSignatureEnvelopedTransformer extends AS3Object {
  static {
    register(XMLSignatureEnvelopedTransformer, "zovir.security::XMLSignatureEnvelopedTransformer");
  }

  /** A copy of the document without the signature that stands in it. */
  transform(signature: XML | null, document: XML | null): XML {
    const given = strict(signature, XML)!;
    const copy = strict(document, XML)!.copy();
    for (const found of [...copy.descendants("Signature")]) {
      if (found.__equals(given)) found.parent()?.__removeChild(found);
    }
    return copy;
  }
}
