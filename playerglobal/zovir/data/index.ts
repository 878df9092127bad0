export { SQLConnection, SQLStatement } from "../../air/files/sql";
export {
  SQLColumnSchema,
  SQLIndexSchema,
  SQLMode,
  SQLResult,
  SQLSchema,
  SQLSchemaResult,
  SQLTableSchema,
  SQLTransactionLockType,
  SQLTriggerSchema,
  SQLViewSchema,
} from "../../air/files/sqlRecords";
export { EncryptedLocalStore } from "../../air/security/EncryptedLocalStore";
export { SQLCollationType, SQLColumnNameStyle } from "../../display/constants";
