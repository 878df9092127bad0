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
  /** Of instances: public members, and the others. */
  fa: { tr: TraitsRecord; pr?: TraitsRecord };
  /** Of the class, the same. */
  tr?: TraitsRecord;
  pr?: TraitsRecord;
}

export interface TraitsRecord {
  /** What the constructor takes. */
  c?: ParameterRecord[] | null;
  v?: MemberRecord[];
  a?: MemberRecord[];
  m?: MemberRecord[];
  /** What is noted of the class itself. */
  d?: MetadataRecord[];
}

/** A note as "Name", or "Name(key="value")". */
export interface MetadataRecord {
  n: string;
  /** What stands between the parentheses. */
  c?: string;
  v?: { k: string; v: string }[];
}

export interface MemberRecord {
  n: string;
  /** The class that declares it: filled in when the record is read. */
  b?: string;
  /** "readonly", "readwrite" or "writeonly". */
  a?: string;
  t?: string;
  d?: MetadataRecord[];
  /** What a method answers. */
  r?: string;
  p?: ParameterRecord[];
}

export interface ParameterRecord {
  t: string;
  /** Set when it may be left out. */
  o?: 1;
}

/**
 * The records of all classes by name, each as text, since few are ever asked for. The build reads them
 * from the types.
 */
export const records: Readonly<Record<string, string>> = {};
