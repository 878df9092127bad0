/*
 * Sends a bubbling paste event through the body and reads the result back, expecting the HTML form
 * to be left out.
 */
import { expect, test } from "vitest";
import { clipboard } from "./pageClipboard";

test("what is pasted anywhere into the page can be read, as far as it is text", () => {
  const clipboardData = new DataTransfer();
  clipboardData.setData("text/plain", "pasted");
  clipboardData.setData("text/html", "<b>pasted</b>");
  document.body.dispatchEvent(new ClipboardEvent("paste", { clipboardData, bubbles: true }));
  expect(clipboard.getFormatsSync()).toEqual(["air:text"]);
  expect(clipboard.getDataSync("air:text")).toBe("pasted");
  // The map belongs to the module and would keep the text.
  clipboard.clearSync();
});
