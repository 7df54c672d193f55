/*
 * Lists the fields of the rows for the story, the guide and the collection book. A THDialog line
 * belongs to a THDialogGroup through dialogGroup, and the group ties the whole dialog to a quest
 * and a moment of its stage. THDialogLibrary tells its moment with the same dialog_value2 enum.
 */
#include "tables/rows/DialogRows.h"

namespace game {

// The text fields are string views: a row doesn't own its characters, so their storage must
// outlive it.
CLASS_TABLE(THDialog, FIELD(dialogGroup), FIELD(step), FIELD(gender), FIELD(name), FIELD(charImg), FIELD(emotion),
            FIELD(charPosition), FIELD(text), FIELD(wave), FIELD(bgImg), FIELD(soundEffect), FIELD(messageType))

CLASS_TABLE(THDialogGroup, FIELD(type), FIELD(value1), FIELD(value2), FIELD(replay), FIELD(desc))

CLASS_TABLE(THDialogLibrary, FIELD(chapter), FIELD(step), FIELD(libraryType), FIELD(questID), FIELD(value2),
            FIELD(rewardQuest), FIELD(title), FIELD(resource), FIELD(caption))

CLASS_TABLE(THCutSceneTable, FIELD(delayTime), FIELD(portraitMaterial), FIELD(basicPreFab), FIELD(name))

CLASS_TABLE(THHushelMessage, FIELD(conditionType), FIELD(conditionValue), FIELD(level), FIELD(text), FIELD(UILinkType),
            FIELD(directBtn), FIELD(priority))

CLASS_TABLE(THLoadingTip, FIELD(enterSceneName), FIELD(battleType), FIELD(level), FIELD(imageType), FIELD(image),
            FIELD(title), FIELD(desc))

CLASS_TABLE(THGeneralPage, FIELD(pageID), FIELD(charID), FIELD(orderID), FIELD(pageType))

CLASS_TABLE(THLegendaryPage, FIELD(legendaryID), FIELD(materialID), FIELD(sortNumber))

} // namespace game
