/*
 * Wraps a digest made by the "signatures" service, so that data can be fed to it in steps and then
 * compared with an expected value. Init has to come first, because it creates the digest that the
 * other methods work on. Updates and the final comparison all go through _run, which turns an
 * error kept by the digest into a thrown Error.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { Error } from "../../kernel/errors/Error";
import { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import { IDataInput } from "../../language/IDataInput";
import { fail } from "../../language/rare/stubs";
import { type Digest, service } from "../services";

const SHA_256 = 1;

/** A digest of data that come in parts. */
export class AVMCoreDigest extends AS3Object {
  private _digest: Digest | null = null;

  static {
    register(AVMCoreDigest, "zovir.security::AVMCoreDigest");
  }

  Init(method: uint): void {
    if (uint(method) !== SHA_256) throw new Error("Unrecognized digest method");
    this._digest = service("signatures").createDigest();
  }

  Update(input: IDataInput | null): uint {
    const data = strict(input, IDataInput);
    // Null, and an input that is an IDataInput but no ByteArray, reach the digest as null.
    return this._run((digest) => digest.update(data instanceof ByteArray ? data : null));
  }

  UpdateWithString(text: string): uint {
    return this._run((digest) => digest.updateWithString(String(text)));
  }

  /** Answers 0 if the digest is the expected one. */
  FinishDigest(expected: string): uint {
    return this._run((digest) => digest.finish(String(expected)));
  }

  /** Failures of earlier steps are none of this one. */
  private _run(step: (digest: Digest) => uint): uint {
    // Until Init has run the field is null, and the call ends in fail.
    const digest = this._digest ?? fail("AVMCoreDigest");
    digest.takeError();
    const result = step(digest);
    const error = digest.takeError();
    if (error !== null) throw new Error(error);
    return result;
  }
}
