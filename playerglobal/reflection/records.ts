/** What a class looks like to programs. The keys are short, since there are many records. */
export interface ClassRecord {
  t: "class" | "interface" | "function" | "var";
  /** The registered name. */
  n: string;
  /** Set when instances take members of any name. */
  id?: 1;
  /** Set when nothing derives from the class. */
  if?: 1;
  /** Base classes, nearest first; of an interface, those that it extends. */
  bs?: string[];
  /** Interfaces that the class itself declares. */
  in?: string[];
  /** Of instances. */
  fa: { tr: TraitsRecord };
  /** Of the class. */
  tr?: TraitsRecord;
}

export interface TraitsRecord {
  /** What the constructor takes. */
  c?: ParameterRecord[] | null;
  v?: MemberRecord[];
  a?: MemberRecord[];
  m?: MemberRecord[];
}

export interface MemberRecord {
  n: string;
  /** "readonly", "readwrite" or "writeonly". */
  a?: string;
  t?: string;
  /** What a method answers. */
  r?: string;
  p?: ParameterRecord[];
}

export interface ParameterRecord {
  t: string;
  /** Set when it may be left out. */
  o?: 1;
}

/** The records of all classes by name, as text. The build reads them from the types. */
export const records: { readonly json: string } = { json: "{}" };
