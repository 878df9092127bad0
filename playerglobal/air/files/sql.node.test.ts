/*
 * Runs connections and statements against a fake database engine. Before each test the fake is put
 * in as the "databases" service; it writes most calls into a shared log and answers state
 * questions from three flags. Opening, executing and cancelling move the flags as an engine would,
 * while the transaction flag and one connection state are set by hand in the tests. The tests
 * compare the log as a whole, so a call refused before it reaches the engine shows by its absence.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { ByteArray } from "../../language/ByteArray";
import { provideService } from "../services";
import { SQLConnection, SQLStatement } from "./sql";
import { SQLColumnSchema, SQLTriggerSchema, SQLViewSchema } from "./sqlRecords";

let log: string[];
let isConnected: boolean;
let isInTransaction: boolean;
let isExecuting: boolean;

beforeEach(() => {
  log = [];
  isConnected = isInTransaction = isExecuting = false;
  // The first argument, the connection or statement concerned, is left out of the log. The values
  // become text at once, so later changes to a parameters object cannot alter an entry.
  const note =
    (name: string) =>
    (_who: object, ...values: readonly unknown[]): void => {
      log.push(`${name} ${JSON.stringify(values)}`);
    };
  provideService("databases", {
    isConnected: () => isConnected,
    isInTransaction: () => isInTransaction,
    open(...values) {
      note("open")(...values);
      isConnected = true;
    },
    attach: note("attach"),
    begin: note("begin"),
    loadSchema: note("schema"),
    watchUpdates: note("watch"),
    isExecuting: () => isExecuting,
    isComplete: (sql) => sql.endsWith(";"),
    execute(...values) {
      // The statement has to refuse a second run by itself; the engine must not be asked.
      if (isExecuting) expect.unreachable();
      note("execute")(...values);
      isExecuting = true;
    },
    next: note("next"),
    cancel() {
      isExecuting = false;
    },
    getResult: () => null,
  });
});
afterEach(() => provideService("databases"));

const refused = (errorID: number): unknown => expect.objectContaining({ errorID });

test("a connection hands on what is right, and refuses the rest", () => {
  const connection = new SQLConnection();
  expect(() => connection.begin()).toThrow(refused(3104));
  expect(() => connection.open(null, "read", false, 1024, new ByteArray())).toThrow("16 bytes");
  // The page size is cut to a whole number, 512.9 to 512, as the first log entry shows.
  connection.open(null, "read", true, 512.9);
  expect(() => connection.openAsync()).toThrow(refused(3101));
  expect(() => connection.attach("")).toThrow(refused(3102));
  connection.attach("other");
  connection.begin();
  connection.begin("exclusive");
  expect(() => connection.begin("EXCLUSIVE")).toThrow(refused(3112));
  isInTransaction = true;
  // Refused just before, the same lock type passes now: within a transaction it is neither looked
  // at nor handed on, so no fourth begin is logged.
  connection.begin("EXCLUSIVE");
  expect(() => connection.attach("third")).toThrow("within a transaction");
  connection.loadSchema(SQLViewSchema, "v");
  connection.loadSchema(SQLTriggerSchema, null, "main", false);
  connection.loadSchema();
  expect(() => connection.loadSchema(SQLColumnSchema)).toThrow(refused(3111));
  expect(log).toEqual([
    'open [false,null,"read",true,512,null]',
    'attach ["other",null,null,null]',
    'begin ["begin ;",null]',
    'begin ["begin exclusive;",null]',
    'schema ["view","v","main",true,null]',
    'schema ["trigger",null,"main",false,null]',
    'schema [null,null,"main",true,null]',
  ]);
});

test("the engine tells of changed rows for as long as somebody listens", () => {
  const connection = new SQLConnection();
  const listener = (): void => {};
  // A type that is not about changed rows, so nothing is logged for it.
  connection.addEventListener("open", listener);
  connection.addEventListener("insert", listener);
  connection.removeEventListener("insert", listener);
  // Nobody listens any more by now, and the engine is not told a second time.
  connection.removeEventListener("insert", listener);
  expect(log).toEqual(["watch [true]", "watch [false]"]);
});

test("savepoints have quoted names, the newest is the first to go", () => {
  const connection = new SQLConnection();
  // The held names go from [0] to [0, 1], back to [0], and to [0, 1] again, so number 1 is given
  // out twice. The name 'a"b' is not held. Three more takes then give 1, 0 and, from the empty
  // list, an empty name in quotes.
  const names = [
    connection.getSavepointName(),
    connection.getSavepointName(),
    connection.getSavepointName(null, false),
    connection.getSavepointName(),
    connection.getSavepointName('a"b'),
    connection.getSavepointName(null, false),
    connection.getSavepointName(null, false),
    connection.getSavepointName(null, false),
  ];
  expect(names.join()).toBe(
    '"savepoint0","savepoint1","savepoint1","savepoint1","a""b","savepoint1","savepoint0",""',
  );
  expect(() => connection.getSavepointName("")).toThrow(refused(3141));
});

test("a statement runs when it is ready, with its text as it was given", () => {
  const plain = new SQLStatement();
  expect(() => plain.execute()).toThrow(refused(3108));
  plain.text = "select 1";
  expect(() => plain.execute()).toThrow(refused(3109));

  const connection = new SQLConnection();
  class Statement extends SQLStatement {
    override get sqlConnection(): SQLConnection {
      return connection;
    }
  }
  const statement = new Statement();
  statement.text = "insert 'a\r\nb'";
  expect(() => statement.execute()).toThrow(refused(3104));
  isConnected = true;
  expect(() => statement.next()).toThrow(refused(3107));
  statement.parameters[":a"] = 1;
  statement.execute(5);
  expect(() => statement.execute()).toThrow(refused(3110));
  expect(() => Object.assign(statement, { text: "x" })).toThrow(refused(3106));
  const { text } = statement;
  // The text read back already ends in the added semicolon. Assigning it unchanged is allowed even
  // while the statement runs, and does not count as a new text, hence the false in the last log
  // entry.
  statement.text = text;
  statement.next();
  statement.cancel();
  statement.clearParameters();
  statement.execute();
  const sql = JSON.stringify("insert 'a\r\nb';");
  expect(log).toEqual([
    `execute [${sql},{":a":1},true,5,null]`,
    "next [-1,null]",
    `execute [${sql},{},false,-1,null]`,
  ]);
});
