/*
 * Defines a database error that adds an operation, details and a detail number to the message and
 * number kept by `Error`. The constructor sets them once, and `toString` puts them into one line.
 */
import { int } from "../numbers";
import { as } from "../typeTests";
import { Error, registerError } from "./Error";

/**
 * Stands for "no detail number": `toString` leaves that part out when it meets this value.
 */
const NO_DETAIL = -1;

export class SQLError extends Error {
  private readonly _operation: string | null;
  private readonly _details: string;
  private readonly _detailID: number;
  private readonly _detailArguments: unknown[];

  static {
    registerError(this, "zovir.errors::SQLError", false);
  }

  constructor(
    operation: unknown,
    details: unknown = "",
    message: unknown = "",
    id: unknown = 0,
    detailID: unknown = NO_DETAIL,
    detailArgs: unknown[] | null = null,
  ) {
    super(as(message, String), id);
    this._operation = as(operation, String);
    // Details never stay null, whereas an operation may, and is then printed as 'null'.
    this._details = as(details, String) ?? "";
    this._detailID = int(detailID);
    // The caller's array is kept, not copied, so later changes to it show here.
    this._detailArguments = detailArgs ?? [];
  }

  get operation(): string | null {
    return this._operation;
  }

  get details(): string {
    return this._details;
  }

  get detailID(): int {
    return this._detailID;
  }

  get detailArguments(): unknown[] {
    return this._detailArguments;
  }

  override toString(): string {
    const detail = this._detailID === NO_DETAIL ? "" : `, detailID:'${this._detailID}'`;
    return `SQLError: '${this.message}', details:'${this._details}', operation:'${this._operation}'${detail}`;
  }
}
