/*
 * Checks how BaseData fills a record from XML, JSON and delimited text and writes it out again.
 * The subclass brings the special cases: defaults of several types, a class for list items, a
 * property without a setter and a count of the hook's calls.
 */
import { expect, test, vi } from "vitest";
import { register } from "zovir/model";
import { XML } from "zovir/xml";
import { BaseData } from "./BaseData";

vi.spyOn(console, "log").mockImplementation(() => {});

class Player extends BaseData {
  isNew!: boolean;
  rank!: number;
  friends!: BaseData[];
  friends_type!: typeof BaseData;
  filled!: number;

  static {
    // Defaults sit on the prototype because the base's constructor already fills the record;
    // initialisers here would run later and overwrite what was read.
    const fields = Player.prototype;
    fields.isNew = false;
    fields.rank = 3;
    fields.friends_type = BaseData;
    fields.filled = 0;
    register(Player, "test::Player");
  }

  /**
   * Assigning to a property with only a getter throws; the record skips that value, so level stays
   * 1 and the elements after it are still read.
   */
  get level(): number {
    return 1;
  }

  override onInitData(): void {
    this.filled++;
  }
}

test("an element's children become fields, those of groups too", () => {
  // The group's id 8 is skipped, so 7 stays. "is-new" becomes is_new and leaves isNew alone, and
  // the nil rank keeps its default 3.
  const player = new Player(
    new XML(`<player>
      <id>7</id><max-count>5</max-count><is-new>x</is-new><isNew>true</isNew><rank nil="true"/>
      <level>9</level>
      <group><id>8</id><name>Mo</name></group>
      <friends type="array"><friend><id>1</id></friend><friend><id>2</id></friend></friends>
      <scores type="array"><score>10</score><score>20</score></scores>
    </player>`),
  );
  expect(player).toMatchObject({
    id: "7",
    max_count: "5",
    isNew: true,
    rank: 3,
    level: 1,
    name: "Mo",
    filled: 1,
    scores: ["10", "20"],
  });
  // Ids that were read are text; findById converts both sides, so "2" matches 2.
  expect(BaseData.findById(player.friends, 2)).toBe(player.friends[1]);
  expect(BaseData.findById([], 2)).toBeNull();
});

test("fields go out and come back as a line, as XML and as JSON", () => {
  const sent = new Player().fromJson('{"a": 1, "b-c": "x < y", "isNew": "true"}');
  sent.outXmlProps = ["a", "b_c", "isNew", "nothing"];
  // A field that is not set gives an empty piece, hence the last delimiter.
  expect(sent.toStr()).toBe("1;x < y;true;");
  const received = new Player().fromXml(sent.toXml());
  expect(received).toMatchObject({ a: "1", b_c: "x < y", isNew: true });
  received.outXmlProps = ["a", "b_c"];
  expect(received.fromStr("2|y|z", "|")).toMatchObject({ a: "2", b_c: "y" });
});
