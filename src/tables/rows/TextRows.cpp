/*
 * Lists under CLASS_TABLE the columns of the text and word rows; language settings pick a
 * THStringTable column by name, so those member names must stay as they are.
 */
#include "tables/rows/TextRows.h"

namespace game {

CLASS_TABLE(THStringTable, FIELD(Korean), FIELD(English), FIELD(Japan), FIELD(China))

CLASS_TABLE(THStringTable_New, FIELD(text))

CLASS_TABLE(THPushString, FIELD(ko), FIELD(en), FIELD(ja), FIELD(cn))

CLASS_TABLE(THBanWords, FIELD(Text))

CLASS_TABLE(THKanjiWords, FIELD(utf16), FIELD(text))

} // namespace game
