export { EncryptedLocalStore } from "../../air/EncryptedLocalStore";
export { SQLConnection, SQLStatement } from "../../air/sql";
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
} from "../../air/sqlRecords";
export { SQLCollationType, SQLColumnNameStyle } from "../../display/constants";
