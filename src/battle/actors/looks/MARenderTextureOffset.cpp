/*
 * Finds how an actor is to be framed for a given use in its list of entries.
 */
#include "battle/actors/looks/MARenderTextureOffset.h"

namespace game {

ENUM_TABLE(FramingUse, MEMBER(Default), MEMBER(Inventory), MEMBER(BattleRadar), MEMBER(MedalDetail), MEMBER(Dictionary),
           MEMBER(Attendance), MEMBER(FusionResult), MEMBER(GachaResult), MEMBER(NewCharacter))
CLASS_TABLE_NAMED("MARenderTextureOffset.ColliderInfo", MARenderTextureOffset::ColliderInfo, FIELD(usingType),
                  FIELD(offset), FIELD(radius), FIELD(show))
CLASS_TABLE(MARenderTextureOffset, FIELD(listInfo))

const MARenderTextureOffset::ColliderInfo* MARenderTextureOffset::GetInfo(UsingType usingType) const {
    // The whole list is searched for the wanted use before Default is tried, so an exact entry
    // wins wherever it stands. Among several for one use, the first counts.
    for (const UsingType wanted : {usingType, UsingType::Default})
        if (const auto found = std::ranges::find(listInfo, wanted, &ColliderInfo::usingType); found != listInfo.end())
            return &*found;
    return nullptr;
}

} // namespace game
