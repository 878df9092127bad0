/*
 * Hands part 2 to tryPart, as a test file of its own.
 */
import { tryPart } from "./story";

tryPart(2);
