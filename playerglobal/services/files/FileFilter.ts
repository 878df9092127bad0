/*
 * Holds one entry for the list that `FileReference.browse` hands to the file chooser.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { register } from "../../kernel/register";
import { as } from "../../kernel/typeTests";

/** A kind of file that the player may choose. */
export class FileFilter extends AS3Object {
  description: string | null;
  extension: string | null;
  macType: string | null;

  static {
    register(FileFilter, "zovir.net::FileFilter");
  }

  constructor(description: string, extension: string, macType: string | null = null) {
    super();
    // All three pass through `as`, whose result may be null, hence the nullable fields.
    this.description = as(description, String);
    this.extension = as(extension, String);
    this.macType = as(macType, String);
  }
}
