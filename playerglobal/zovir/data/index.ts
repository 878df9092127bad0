export { EncryptedLocalStore } from "../../air/EncryptedLocalStore";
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
