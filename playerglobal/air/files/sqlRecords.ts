/*
 * Defines the plain records and word lists used with databases. Each record names its base and,
 * for each field, a function that turns the value handed in into the one stored. Indices, triggers
 * and tables build on a common schema, and views build on tables. The classes themselves also
 * serve as arguments, since the connection picks the kind of schema to load by class.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { constants } from "../../kernel/constants";
import { uint } from "../../kernel/numbers";
import { as, strict } from "../../kernel/typeTests";
import { record } from "../../language/rare/stubs";

export const SQLMode = constants("zovir.data::SQLMode", {
  CREATE: "create",
  READ: "read",
  UPDATE: "update",
});

export const SQLTransactionLockType = constants("zovir.data::SQLTransactionLockType", {
  DEFERRED: "deferred",
  EXCLUSIVE: "exclusive",
  IMMEDIATE: "immediate",
});

const text = (value: unknown): string | null => as(value, String);
/**
 * A missing list becomes a new empty array, made per call, so two records never share one.
 */
const list = (value: unknown): unknown[] => strict(value, Array) ?? [];

export const SQLSchema = record("zovir.data::SQLSchema", AS3Object, {
  database: text,
  name: text,
  sql: text,
});
/**
 * The constant is only a value; this type of the same name lets it stand in annotations like an
 * ordinary class.
 */
export type SQLSchema = InstanceType<typeof SQLSchema>;
export const SQLIndexSchema = record("zovir.data::SQLIndexSchema", SQLSchema, { table: text });
export type SQLIndexSchema = InstanceType<typeof SQLIndexSchema>;
export const SQLTriggerSchema = record("zovir.data::SQLTriggerSchema", SQLSchema, { table: text });
export type SQLTriggerSchema = InstanceType<typeof SQLTriggerSchema>;
export const SQLTableSchema = record("zovir.data::SQLTableSchema", SQLSchema, { columns: list });
export type SQLTableSchema = InstanceType<typeof SQLTableSchema>;
/**
 * Adds no field to a table, but has to be a class of its own: the connection looks kinds up by
 * identity.
 */
export const SQLViewSchema = record("zovir.data::SQLViewSchema", SQLTableSchema, {});
export type SQLViewSchema = InstanceType<typeof SQLViewSchema>;

/**
 * Not based on the common schema, and no kind that can be loaded by itself.
 */
export const SQLColumnSchema = record("zovir.data::SQLColumnSchema", AS3Object, {
  name: text,
  primaryKey: Boolean,
  allowNull: Boolean,
  autoIncrement: Boolean,
  dataType: text,
  defaultCollationType: text,
});
export type SQLColumnSchema = InstanceType<typeof SQLColumnSchema>;

export const SQLResult = record("zovir.data::SQLResult", AS3Object, {
  // Unlike the lists above, this has no empty array to fall back on.
  data: (rows: unknown) => strict(rows, Array),
  rowsAffected: (count: unknown = 0) => uint(count as number),
  complete: (flag: unknown = true) => Boolean(flag),
  // The default matters: Number(undefined) would be NaN. Defaults stand in for undefined only, so
  // in the field above null gives false and not true.
  lastInsertRowID: (id: unknown = 0) => Number(id),
});
export type SQLResult = InstanceType<typeof SQLResult>;

export const SQLSchemaResult = record("zovir.data::SQLSchemaResult", AS3Object, {
  tables: list,
  views: list,
  indices: list,
  triggers: list,
});
export type SQLSchemaResult = InstanceType<typeof SQLSchemaResult>;
