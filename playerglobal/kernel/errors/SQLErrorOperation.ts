/*
 * Holds operation names as plain texts and registers the class when the module loads. `SQLError`
 * does not compare its operation with them, so it also takes a text that is not listed here.
 */
import { register } from "../register";

export class SQLErrorOperation {
  static readonly ANALYZE = "analyze";
  static readonly ATTACH = "attach";
  static readonly BEGIN = "begin";
  static readonly COMPACT = "compact";
  static readonly COMMIT = "commit";
  static readonly CLOSE = "close";
  static readonly DEANALYZE = "deanalyze";
  static readonly DETACH = "detach";
  static readonly EXECUTE = "execute";
  static readonly OPEN = "open";
  static readonly REENCRYPT = "reencrypt";
  static readonly ROLLBACK = "rollback";
  static readonly SCHEMA = "schema";
  static readonly SET_SAVEPOINT = "setSavepoint";
  static readonly RELEASE_SAVEPOINT = "releaseSavepoint";
  static readonly ROLLBACK_TO_SAVEPOINT = "rollbackToSavepoint";

  static {
    register(this, "zovir.errors::SQLErrorOperation");
  }
}
