/// The kinds that table columns, packets and triggers name by number. Zero isn't always the one called None, and a
/// number without a member is kept as it is.
#pragma once

#include "engine/classes/EnumTable.h"

#include <cstdint>

namespace game::TableEnum {

// Each enum here has int32_t as its fixed underlying type, so casting any int32_t to it is well
// defined even if no member has that number; a switch over one needs a way out for such numbers.
// Each member's number is written out, so putting a new one in between doesn't shift the others.
enum class AbilityAction : int32_t { None = 0, Stun = 1 };
// Each enum is followed by its ENGINE_ENUM line and has an ENUM_TABLE of the same name in
// TableEnum.cpp, which lists the members once more. A change to the members has to be made in both
// places.
ENGINE_ENUM(AbilityAction)

enum class AbilityID : int32_t {
    None = 0,
    Speed_Up = 101,
    Heal_TargetHP = 102,
    Target_Off = 103,
    Attack_Up = 104,
    MaxHP_Up = 105,
    Critical_Up = 106,
    Super_Armor = 107,
    Damage_Immune = 108,
    Armor_Up = 109,
    CleanUp = 110,
    Debuff_Immune = 111,
    // 112 has no member: the numbers go from 111 straight to 113, so they can't be walked through
    // by counting up.
    Revive = 113,
    SkillGaugeUp = 114,
    Invincibility = 115,
    Steal_All = 116,
    Shield = 117,
    Barrier = 118,
    HP_Absorb = 119,
    Reflect_Damage = 120,
    Heal_CastATK = 121,
    Critical_Dam_Up = 122,
    Vampire = 123,
    // The numbers jump from 123 to 201 here and then run without a gap to 219.
    Provoke = 201,
    Slow = 202,
    Stun = 203,
    Freeze = 204,
    Silence = 205,
    Poison = 206,
    Atk_Down = 207,
    Critical_Down = 208,
    Buff_Remove = 209,
    Shock = 210,
    Burn = 211,
    Armor_Down = 212,
    SkillGaugeDown = 213,
    Provoke_Target = 214,
    Buff_Immune = 215,
    Manaburn = 216,
    Shock_Damage = 217,
    Critical_Dam_Down = 218,
    Confusion = 219,
    Summon = 301,
    TransActor1 = 302,
    CurrentSkillCool = 303,
    TransActor2 = 304,
    Extra_Damage = 305,
    BackAttack = 306,
    Boss_Stun = 401,
    // 402 and 403 have no member, so Boss_Attack_Up is three above Boss_Stun and not the next
    // number.
    Boss_Attack_Up = 404,
    Boss_Armor_Up = 405,
    // BuffType has a Skill_Damage_Up too, with the number 3. The two are unrelated values of
    // different types and can't be compared without a cast.
    Skill_Damage_Up = 500,
    PVP_AllDamage_UP = 501,
    // From here the numbers run without a gap to 910: 901 to 906 are the STAGE_BUFF members, 907
    // to 910 the GOODS_BUFF ones.
    STAGE_BUFF_EXP = 901,
    STAGE_BUFF_GOLD = 902,
    STAGE_BUFF_BATTERY_X = 903,
    STAGE_BUFF_ATTACK_UP = 904,
    STAGE_BUFF_CRITICAL_UP = 905,
    STAGE_BUFF_ARMOR_UP = 906,
    GOODS_BUFF_CRYSTAL = 907,
    GOODS_BUFF_BATTERY = 908,
    GOODS_BUFF_CRYSTAL_LOGIN = 909,
    GOODS_BUFF_BATTERY_LOGIN = 910,
    // Revive is 113 and this is 999, so a test for one doesn't find the other.
    Revive_2 = 999,
    // The only Aura member without a counterpart among the lower numbers: 1000 less 1000 is 0,
    // which is None.
    Aura_Main_Common = 1000,
    // From here on an Aura member's number is that of the plain ability plus 1000: Speed_Up is 101
    // and Aura_Speed_Up 1101, Armor_Down is 212 and Aura_Armor_Down 1212. A new one should keep to
    // this, so that the pairs still match.
    Aura_Speed_Up = 1101,
    Aura_Attack_Up = 1104,
    Aura_Armor_Up = 1109,
    Aura_Heal_CastATK = 1121,
    Aura_Slow = 1202,
    Aura_Atk_Down = 1207,
    Aura_Armor_Down = 1212
};
ENGINE_ENUM(AbilityID)

enum class AbilityParamType : int32_t { None = 0, String = 1, Million_Percent = 2 };
ENGINE_ENUM(AbilityParamType)

enum class AbilityRemoveType : int32_t { None = 0, Remove = 1, Immune = 2 };
ENGINE_ENUM(AbilityRemoveType)

enum class AbilityTarget : int32_t { None = 0, Only_Me = 1, Apply_Target = 2 };
ENGINE_ENUM(AbilityTarget)

enum class AbilityType : int32_t { None = -1, Update = 0, Tick = 1, Once = 2, Interval = 3 };
// None is -1 in AbilityType and zero is Update. A zeroed value therefore reads as Update, and a
// test against zero doesn't find None.
ENGINE_ENUM(AbilityType)

enum class AchvCategory : int32_t { None = 0, Story = 1, Stage = 2, User = 3, Item = 4, PVP = 5, Character = 6 };
ENGINE_ENUM(AchvCategory)

enum class ActionCondition : int32_t {
    None = 0,
    // Apart from None the numbers start at 1001 and run without a gap to 1024. Names shared with
    // AbilityID have other numbers there: Stun is 1008 here and 203 in AbilityID, so a cast from
    // one to the other gives a wrong or nameless value.
    Atk = 1001,
    Skill = 1002,
    Tag_Skill = 1003,
    Die = 1004,
    Hit = 1005,
    Down = 1006,
    Freeze = 1007,
    Stun = 1008,
    Slow = 1009,
    Poision = 1010,
    Burn = 1011,
    Shock = 1012,
    Immune_Succes = 1013,
    Heal = 1014,
    Invisible = 1015,
    Provoke = 1016,
    Revive = 1017,
    attackCritical = 1018,
    skillCritical = 1019,
    cancleActiveSkill = 1020,
    hitDamage = 1021,
    gameStart = 1022,
    Skill_Hit = 1023,
    Tag_Skill_Hit = 1024,
    // A number of its own, not a mask made of the others: a value of All_Action isn't equal to Atk
    // or Skill, so code that compares conditions has to ask for it separately.
    All_Action = 9999
};
ENGINE_ENUM(ActionCondition)

enum class Apply : int32_t { None = 0, Apply = 1 };
// The member may have the enum's own name because the enum is scoped; it is written Apply::Apply.
ENGINE_ENUM(Apply)

enum class applyCheckType : int32_t { Enemy = 0, Alliance = 1, AllianceWithMyself = 2, Everything = 3, Myself = 4 };
// applyCheckType has no member for nothing: a zeroed value is Enemy.
ENGINE_ENUM(applyCheckType)

enum class AutoAbilityID : int32_t { None = 0 };
// None is the only member of AutoAbilityID, so a value other than zero has no name here.
ENGINE_ENUM(AutoAbilityID)

enum class battleType : int32_t { None = 0, Pvp = 1, PvpAsync = 2, stage = 3, wanted = 5, dungeon = 6 };
// battleType leaves out 4: stage is 3 and wanted is 5.
ENGINE_ENUM(battleType)

enum class BuffTitle : int32_t { None = 0, Event = 1, Item = 2, Friend = 3, Contents = 4 };
ENGINE_ENUM(BuffTitle)

enum class BuffType : int32_t { None = 0, Buff = 1, Debuff = 2, Skill_Damage_Up = 3 };
ENGINE_ENUM(BuffType)

enum class ChapterType : int32_t { Normal = 1, Weekly = 2, Wanted = 3, PVP = 99, Train = 4 };
// PVP is 99 although it stands before Train, which is 4. Zero has no member in ChapterType, so a
// zeroed value is none of these.
ENGINE_ENUM(ChapterType)

enum class checkRange : int32_t { none = 0, All = 1, Target = 2 };
ENGINE_ENUM(checkRange)

enum class checkSection : int32_t { none = 0, specific = 1 };
ENGINE_ENUM(checkSection)

enum class conditionSkillType : int32_t { Normal = 0, Active = 1, Tag = 2, Passive = 3, Die = 4, Stand = 5, none = 9 };
// The numbers 0 to 4 have the same names here as in SkillType, but the rest differ: Stand is 5
// here and 6 there, where 5 is Condition, and none is 9 here while None is 999 there. Casting one
// enum to the other goes wrong from 5 on.
ENGINE_ENUM(conditionSkillType)

enum class Country : int32_t { ALL = 1, JA_JP = 2, EN_US = 3, KO_KR = 4, ZH_CN = 5 };
// Country starts at 1 with ALL. A zeroed value is not ALL and has no member.
ENGINE_ENUM(Country)

enum class decoType : int32_t {
    // Adding 900 to a decoType gives the matching Lobbydeco member of ItemType: Wall is 1 and
    // Lobbydeco_Wall 901, LightStand is 12 and Lobbydeco_LightStand 912. The numbers of both enums
    // have to change together.
    Wall = 1,
    Floor = 2,
    Curtain = 3,
    Desk = 4,
    Bed = 5,
    Bookshelf = 6,
    Wardrobe = 7,
    Table = 8,
    Cabinet = 9,
    LightMain = 10,
    LightBed = 11,
    LightStand = 12,
    // The gap from 13 to 97 is there in ItemType too: 900 + 98 is 998, Lobbydeco_LobbyItem.
    LobbyItem = 98
};
ENGINE_ENUM(decoType)

enum class dialog_type : int32_t {
    QUEST = 1,
    TUTORIAL = 2,
    SCENE = 3,
    QUEST_SUB = 4,
    SCENE_INGAME = 5,
    CHAR_FRIEND = 6
};
ENGINE_ENUM(dialog_type)

enum class dialog_value2 : int32_t {
    NONE = 0,
    BATTLE_PREV = 1,
    // For wave n the PREV member is 2n and the NEXT member 2n + 1, so wave 3 has 6 and 7. The next
    // number, 8, is already BATTLE_NEXT, so a fourth wave can't follow this rule.
    WAVE1_PREV = 2,
    WAVE1_NEXT = 3,
    WAVE2_PREV = 4,
    WAVE2_NEXT = 5,
    WAVE3_PREV = 6,
    WAVE3_NEXT = 7,
    BATTLE_NEXT = 8,
    // SCENE_PHASE n has the number 99 + n, not 100 + n: phase 1 is 100, phase 10 is 109 and phase
    // 20 is 119.
    SCENE_PHASE1 = 100,
    SCENE_PHASE2 = 101,
    SCENE_PHASE3 = 102,
    SCENE_PHASE4 = 103,
    SCENE_PHASE5 = 104,
    SCENE_PHASE6 = 105,
    SCENE_PHASE7 = 106,
    SCENE_PHASE8 = 107,
    SCENE_PHASE9 = 108,
    SCENE_PHASE10 = 109,
    SCENE_PHASE11 = 110,
    SCENE_PHASE12 = 111,
    SCENE_PHASE13 = 112,
    SCENE_PHASE14 = 113,
    SCENE_PHASE15 = 114,
    SCENE_PHASE16 = 115,
    SCENE_PHASE17 = 116,
    SCENE_PHASE18 = 117,
    SCENE_PHASE19 = 118,
    SCENE_PHASE20 = 119
};
ENGINE_ENUM(dialog_value2)

enum class directType : int32_t { None = 0, World = 1, Chapter = 2, Stage = 3, EventPop = 4, Area = 5 };
ENGINE_ENUM(directType)

enum class eventLog : int32_t {
    app_open_event = 1,
    registration = 2,
    login = 3,
    tutorial_complete = 4,
    level_achieved = 5,
    invite = 6,
    share = 7,
    rated = 8,
    // The figure in the name isn't the number. The four members with a level take 9 to 12, that is
    // 8 plus a tenth of the level: 10 gives 9 and 40 gives 12.
    level_achieved_10 = 9,
    level_achieved_20 = 10,
    level_achieved_30 = 11,
    level_achieved_40 = 12,
    vip_user = 13,
    // The underscore is needed because a C++ name can't start with a digit.
    _100stamina_user = 14,
    pvpticket_user = 15,
    chapter_1_clear = 16,
    nightmode_clear = 17
};
ENGINE_ENUM(eventLog)

enum class Formula : int32_t { Only_One = 1, And = 2, Or = 3 };
ENGINE_ENUM(Formula)

enum class Gender : int32_t { Male = 1, Female = 2 };
ENGINE_ENUM(Gender)

enum class goalCompleteType : int32_t {
    NONE = 0,
    COUNT_CLEAR = 1,
    COUNT_KILL = 2,
    COUNT_COMPLETE = 3,
    COUNT_QZ_GROWTH = 4,
    COUNT_GACHA = 5,
    COUNT_ITEM_FIT = 6,
    COUNT_GRADE_UP = 7,
    COUNT_SOUL_TRANS = 8,
    COUNT_GET_ALL = 9,
    COUNT_GET = 10,
    COUNT_USE = 11,
    COUNT_QZ_LEVEL = 12,
    COUNT_USER_LEVEL = 13,
    COUNT_USE_ACTIVE = 14,
    COUNT_USE_TAG = 15,
    COUNT_DAMAGE = 16,
    COUNT_CLEAR_TIME = 17,
    COUNT_LOG_IN = 18,
    COUNT_SNS = 19,
    COUNT_QUEST_ITEM = 20,
    COUNT_FRND = 21,
    COUNT_CODEXA = 22,
    COUNT_COMP_PAGE = 23,
    COUNT_HAVE = 24,
    COUNT_PVP_TIER = 25,
    COUNT_GRADE = 26,
    COUNT_COMP_TRACE = 27,
    COUNT_RANK_UP = 28,
    COUNT_SKILL_LV = 29,
    COUNT_FRND_MEDAL = 30,
    COUNT_FRNDPOINT_SEND = 31,
    COUNT_FRNDPOINT_RCV = 32,
    COUNT_FRNDLIKE_SEND = 33,
    COUNT_FRNDLIKE_RCV = 34,
    COUNT_ENTRANCE = 35
};
ENGINE_ENUM(goalCompleteType)

enum class goalValueType : int32_t {
    NONE = 0,
    ChapterID = 1,
    StageID = 2,
    CharacterID = 3,
    ItemID = 4,
    // Some members here, such as ItemType, QuestType and StageType, share their names with enums
    // of this namespace. As the enum is scoped, goalValueType::ItemType is the number 5, while
    // ItemType by itself still means the enum.
    ItemType = 5,
    equipCharGroup = 6,
    AbilityGroup = 7,
    QuestType = 8,
    Level = 9,
    Rank = 10,
    Tribe = 11,
    Win = 12,
    Lose = 13,
    Damage = 14,
    Survive = 15,
    SNS = 16,
    Seconds = 17,
    AreaID = 18,
    QuestID = 19,
    CharType = 20,
    CurrentFriends = 21,
    PVPTier = 22,
    SkillLevel = 23,
    UserLevel = 24,
    ItemGroupID = 25,
    ItemGrade = 26,
    StageType = 27,
    StageGroup = 28,
    HaveAmount = 29
};
ENGINE_ENUM(goalValueType)

enum class GoodsCategory : int32_t {
    None = 0,
    Crystal = 1,
    Gold = 2,
    Medal = 3,
    Item = 4,
    RandomPick = 5,
    Pvp = 6,
    Package = 7,
    Code = 8
};
ENGINE_ENUM(GoodsCategory)

enum class imageType : int32_t { Normal = 0, Book = 1, Sign = 2 };
ENGINE_ENUM(imageType)

enum class ImmuneType : int32_t { None = 0, Param = 1, Time = 2 };
ENGINE_ENUM(ImmuneType)

enum class Inven : int32_t { None = 0, Soul = 1, Equip = 2, Etc = 3, Parts = 4, LobbyDeco = 5, Trophy = 6 };
ENGINE_ENUM(Inven)

enum class InvenType : int32_t { MEDAL = 1, COMMON = 2 };
ENGINE_ENUM(InvenType)

enum class ItemType : int32_t {
    None = 0,
    // The numbers are grouped by hundreds with gaps inside and between the groups, so a new member
    // can join its group without renumbering the others. The groups aren't closed ranges: 504 to
    // 509, for one, have no member although 510 does.
    Soul = 100,
    Equip = 200,
    Equip_Unique = 201,
    Char_Exp = 300,
    Char_Rankup = 301,
    Char_Skill_Lvup = 302,
    Battery_Item = 303,
    Ability_Item = 304,
    Choice_Item = 305,
    Train_Revive = 306,
    Train_Heal = 307,
    Upgrade_Item = 308,
    Battery_Overload = 309,
    Goods = 400,
    Shop_Bonus = 401,
    RandomPick_Ticket = 500,
    Shop_RandomID = 501,
    Shop_RandomTicket = 502,
    Shop_RandomPickStepUp = 503,
    RandomPick_Item = 510,
    Char = 600,
    // The Parts_ members are 700 plus the number in the Parts enum: Hair is 1 and Parts_Hair 701,
    // Watch is 8 and Parts_Watch 708.
    Parts_Hair = 701,
    Parts_Face = 702,
    Parts_Top = 703,
    Parts_Bottom = 704,
    Parts_Shoes = 705,
    Parts_Cap = 706,
    Parts_Glasses = 707,
    Parts_Watch = 708,
    Wanted_Item = 800,
    Shop_Ability = 801,
    Seasonpass_Premium = 802,
    Lobbydeco = 900,
    Lobbydeco_Wall = 901,
    Lobbydeco_Floor = 902,
    Lobbydeco_Curtain = 903,
    Lobbydeco_Desk = 904,
    Lobbydeco_Bed = 905,
    Lobbydeco_Bookshelf = 906,
    Lobbydeco_Wardrobe = 907,
    Lobbydeco_Table = 908,
    Lobbydeco_Cabinet = 909,
    Lobbydeco_LightMain = 910,
    Lobbydeco_LightBed = 911,
    Lobbydeco_LightStand = 912,
    Lobbydeco_LobbyItem = 998,
    // TROPHY shares the nine hundreds with the Lobbydeco members, so a test for 900 to 999 takes
    // it in as well; one for lobby decoration has to stop at 998.
    TROPHY = 999,
    Package = 1000,
    User_Frame = 1100
};
ENGINE_ENUM(ItemType)

enum class lableType : int32_t { Grade = 1, Medal = 2, Item = 3 };
ENGINE_ENUM(lableType)

enum class limitedType : int32_t { None = 0, Theme = 1 };
ENGINE_ENUM(limitedType)

enum class LogKey : int32_t { None = 1, PatchType = 2, QuestID = 3, Stage = 4 };
// None is 1 in LogKey, not 0. A zeroed value is therefore not None and has no member.
ENGINE_ENUM(LogKey)

enum class MedalType : int32_t { Unknown = 0, Unit = 1, Spell = 2 };
ENGINE_ENUM(MedalType)

enum class mobType : int32_t { normal = 1, boss = 2, lastBoss = 3 };
ENGINE_ENUM(mobType)

enum class Mode : int32_t { MODE_EASY = 1, MODE_NORMAL = 2, MODE_HARD = 3 };
ENGINE_ENUM(Mode)

enum class MotionCacel : int32_t { None = 0, All_Cancel = 1, Skill_Cancel = 2 };
ENGINE_ENUM(MotionCacel)

enum class ObtainType : int32_t {
    Text = 0,
    Stage = 1,
    Goods_Random = 2,
    Goods_Shop = 3,
    Goods_PVP = 4,
    Legendary = 5,
    Fusion = 6,
    TreasurePass = 7
};
// Zero is Text in ObtainType, so a zeroed value can't be told from one that was set to Text.
ENGINE_ENUM(ObtainType)

enum class pageType : int32_t { Normal = 0, Special = 1 };
ENGINE_ENUM(pageType)

enum class Parts : int32_t { Hair = 1, Face = 2, Top = 3, Bottom = 4, Shoes = 5, Cap = 6, Glasses = 7, Watch = 8 };
// Parts starts at 1, and its order is repeated by the Parts_ members of ItemType; adding 700 leads
// from one to the other.
ENGINE_ENUM(Parts)

enum class PartsVariable : int32_t { none = 0, a = 1, b = 2, c = 3 };
ENGINE_ENUM(PartsVariable)

enum class PickType : int32_t { Random = 0, Choice = 1 };
// PickType has no None: a zeroed value is Random.
ENGINE_ENUM(PickType)

enum class PositionType : int32_t {
    Attack_Type = 1,
    Armor_Type = 2,
    Vital_Type = 3,
    Weaken_Type = 4,
    Support_Type = 5,
    Recovery_Type = 6
};
ENGINE_ENUM(PositionType)

enum class PostType : int32_t {
    FriendPointSend = 1,
    FriendPointHelp = 2,
    RewardWanted = 3,
    RewardWeeklyPvp = 4,
    RewardPromotion = 5,
    RewardReturnPromotion = 6,
    RewardWeeklyQuest = 7,
    RewardAccountBonus = 8,
    MaxItem = 9,
    RewardLoginBonus = 10,
    RewardSyncPvp = 11,
    ShopPackage = 12,
    RewardTerm = 13,
    RewardEvent = 14,
    ZTGT = 15,
    NoticeNormal = 16,
    NoticeError = 17,
    NoticeMaintenance = 18,
    NoticePromotion = 19,
    RewardSeasonpass = 20
};
ENGINE_ENUM(PostType)

enum class ProjectileTargetType : int32_t { aggroTarget = 0, conditionTarget = 1 };
ENGINE_ENUM(ProjectileTargetType)

enum class QuestType : int32_t {
    Main_Quest = 1,
    Sub_Quest = 2,
    Repeat_Quest = 3,
    Limited_Quest = 4,
    Achievement = 5,
    Tutorial = 6,
    Scene = 7,
    HiddenAchievement = 8,
    Review = 9,
    Weekly_Reset_Quest = 10,
    Daily_Reset_Quest = 11,
    Guide_Quest = 12
};
ENGINE_ENUM(QuestType)

enum class RANK : int32_t { E_Rank = 1, D_Rank = 2, C_Rank = 3, B_Rank = 4, A_Rank = 5, S_Rank = 6 };
// The numbers rise from E_Rank to S_Rank, so ranks can be compared with < and >: C_Rank (3) is
// below A_Rank (5). A zeroed value has no member and sorts below E_Rank.
ENGINE_ENUM(RANK)

enum class RemoveAbilityID : int32_t { BuffAll = 1, DebuffAll = 2 };
ENGINE_ENUM(RemoveAbilityID)

enum class RemoveAmount : int32_t {
    None = 0,
    Remove_1 = 1,
    Remove_2 = 2,
    Remove_3 = 3,
    Remove_4 = 4,
    Remove_5 = 5,
    // Up to Remove_5 the number is the figure in the name, so it can serve as a count. Remove_ALL
    // breaks this with 9 and needs a case of its own; 6 to 8 have no member.
    Remove_ALL = 9
};
ENGINE_ENUM(RemoveAmount)

enum class replay : int32_t { ALL = 1, STAGE_FIRST = 2, QUEST_CLEAR = 3 };
ENGINE_ENUM(replay)

enum class resetType : int32_t { NONE = 0, DAILY = 1, WEEKLY = 2 };
ENGINE_ENUM(resetType)

enum class rewardType : int32_t {
    REWARD_STAGE = 1,
    REWARD_QUEST = 2,
    REWARD_PVPRANKING = 3,
    REWARD_WEEK = 4,
    REWARD_CODEXA = 5,
    REWARD_PASS = 6,
    REWARD_OVERLOAD = 7
};
ENGINE_ENUM(rewardType)

enum class scene : int32_t { None = 0, LobbyScene = 1, CustomizeScene = 2, BattleScene = 3 };
ENGINE_ENUM(scene)

enum class ShopGoodsResetType : int32_t { None = 0, Daily = 1, Weekly = 7, Monthly = 30, Season = 60 };
// The numbers differ from those of resetType, although both have daily and weekly members: weekly
// is 2 there and 7 here, and 2 has no member here. Only none (0) and daily (1) agree.
ENGINE_ENUM(ShopGoodsResetType)

enum class SkillType : int32_t {
    // Zero is Normal, so None can't be had by zeroing a value; it has to be set to 999.
    None = 999,
    Normal = 0,
    Active = 1,
    Tag = 2,
    Passive = 3,
    Die = 4,
    // Stand and Condition are listed against the order of their numbers, 6 before 5.
    Stand = 6,
    Condition = 5,
    Aura = 7
};
ENGINE_ENUM(SkillType)

enum class SkillUseType : int32_t { NoneTargetSkill = 0, TargetSkill = 1 };
ENGINE_ENUM(SkillUseType)

enum class StageDeck : int32_t {
    None = 0,
    PVE = 1,
    SyncPVP = 2,
    AsyncPVP = 3,
    // The one negative number in StageDeck, that of AsyncPVP with the sign turned. A deck number
    // must be kept in a signed type and can't be used as an array index as it is.
    DefensePVP = -3,
    // Apart from DefensePVP, each StageDeck number is also in StageType, under a like name:
    // Weekly1 is 21, Train 14 and EventRental 91 in both, and SyncPVP has the 2 of Pvp. A change
    // in one enum would break that match.
    Weekly1 = 21,
    Weekly2 = 22,
    Weekly3 = 23,
    Weekly4 = 24,
    Weekly5 = 25,
    Lobby = 4,
    Train = 14,
    EventRental = 91
};
ENGINE_ENUM(StageDeck)

enum class StageType : int32_t {
    None = 0,
    Pve = 1,
    Pvp = 2,
    AsyncPvp = 3,
    Lobby = 4,
    Tutorial = 5,
    NpcPvp = 6,
    Wanted = 7,
    Weekly = 8,
    Escort = 9,
    Defense = 10,
    Sneak = 11,
    Mystery = 12,
    SubQuest = 13,
    Train = 14,
    Event = 15,
    // Weekly n is 20 + n, from 21 to 25. The plain Weekly is 8, outside this range, so a range
    // test for 21 to 25 misses it.
    Weekly1 = 21,
    Weekly2 = 22,
    Weekly3 = 23,
    Weekly4 = 24,
    Weekly5 = 25,
    EventRental = 91,
    // The last three are numbers of their own and not masks: a stage of type Pve is 1 and doesn't
    // equal AllPve, 997. Whoever matches a stage against one of them has to work out for itself
    // which types belong to it.
    AllPve = 997,
    AllPvp = 998,
    All = 999
};
ENGINE_ENUM(StageType)

enum class StageVersus : int32_t { None = 0, Pve = 1, Pvp = 2 };
ENGINE_ENUM(StageVersus)

enum class StateEffectType : int32_t { None = 0, MoveSpeed = 1, Attack = 2, Defense = 3, Fainting = 4, Stiff = 5 };
ENGINE_ENUM(StateEffectType)

enum class StealAmount : int32_t { None = 0, Steal_1 = 1, Steal_2 = 2, Steal_3 = 3, Steal_All = 9 };
// As in RemoveAmount, the number is the figure in the name up to Steal_3, while Steal_All is 9 and
// 4 to 8 have no member.
ENGINE_ENUM(StealAmount)

enum class subCondition : int32_t {
    none = 0,
    crrentHp50Less = 1,
    crrentHp50Over = 2,
    crrentSkillGauge50Less = 3,
    crrentSkillGauge50Over = 4,
    applyBuff = 5,
    applyDebuff = 6,
    lastMan = 7
};
ENGINE_ENUM(subCondition)

enum class tagAiType : int32_t { Easy = 0, Normal = 1, Hard = 2 };
// tagAiType counts from 0 and Mode from 1, so equal numbers aren't equal difficulties: 1 is Normal
// here and MODE_EASY there.
ENGINE_ENUM(tagAiType)

enum class TargetReset : int32_t { None = 0, Distance_Reset = 1, Look_Me = 2, Look_Target = 3 };
ENGINE_ENUM(TargetReset)

enum class toggle : int32_t { DAY = 1, NIGHT = 2 };
// DAY and NIGHT have the same numbers as Day and Night in WorldMode, which has a third member,
// DayOrNight, that toggle lacks.
ENGINE_ENUM(toggle)

enum class TranceActorNo : int32_t { None = 0, Orignal = 1, TransActor1 = 2, TransActor2 = 3 };
// The number is one above the figure in the name: TransActor1 is 2 and TransActor2 is 3. AbilityID
// has the same two names with 302 and 304.
ENGINE_ENUM(TranceActorNo)

enum class TRIBE : int32_t {
    Lustral = 1,
    Gloam = 2,
    Kindle = 3,
    Arcane = 4,
    Driftor = 5,
    Valor = 6,
    Stout = 7,
    Fluxen = 8,
    Umbral = 9,
    Nethral = 10,
    // Player is set apart at 20; 11 to 19 have no member, so the highest number isn't the count of
    // tribes.
    Player = 20
};
ENGINE_ENUM(TRIBE)

enum class TutorialScene : int32_t {
    RankUp = 1,
    SkillUp = 2,
    Fusion = 3,
    LevelUp = 4,
    Equip = 5,
    Wanted = 6,
    Tag = 7,
    ShowSkillInfo = 8,
    Codexa = 9,
    AsyncPvp = 10,
    Weekly = 11,
    WeeklyBoss = 12,
    PveMode = 13,
    Quest = 14,
    Pvp = 15,
    Lose = 16,
    Train = 17,
    TrainAttack = 18,
    QuestClear = 19
};
ENGINE_ENUM(TutorialScene)

enum class TYPE : int32_t { Melee_Dealer = 1, Tanker = 2, Range_Dealer = 3, Debuffer = 4, Supporter = 5 };
ENGINE_ENUM(TYPE)

enum class UILinkType : int32_t { None = 0, UI = 1, Scene = 2, Webview = 3, WebpageLink = 4, Coupon = 5, GuideKit = 6 };
ENGINE_ENUM(UILinkType)

enum class UnitAttributeType : int32_t { Normal = 1, Heavy = 2, Flying = 3, Slip = 4 };
ENGINE_ENUM(UnitAttributeType)

enum class unlockType : int32_t { NONE = 0, QUEST = 1, GOODS = 2, SPECIAL = 99 };
// SPECIAL is 99, far from GOODS at 2, so unlockType isn't fit for indexing an array by number.
ENGINE_ENUM(unlockType)

enum class ValueType : int32_t { IncreaseAbs = 1, DecreaseAbs = 2, IncreaseRatio = 3, DecreaseRatio = 4, Exchange = 5 };
// Among the first four, odd numbers increase and even ones decrease, while 1 and 2 are Abs and 3
// and 4 are Ratio. Exchange is 5 and odd, but isn't an increase, so a test for odd numbers alone
// would be wrong.
ENGINE_ENUM(ValueType)

enum class variation : int32_t { None = 0, Increase = 1, Decrease = 2 };
ENGINE_ENUM(variation)

enum class HushelGuideType : int32_t {
    Talk = 0,
    QuestReward = 1,
    QuestEvent = 2,
    PvpReward = 3,
    ShopEvent = 4,
    Day = 5,
    BatteryMax = 6,
    TicketMax = 7,
    WantedEvent = 8,
    NewQZ = 9,
    NewMedal = 10,
    NewItem = 11,
    NotUsed = 12,
    NewFriend = 13,
    NewMail = 14,
    AchieveReward = 15,
    SeasonPassReward = 16
};
// Zero is Talk in HushelGuideType, so a zeroed value is a kind like the others and doesn't mean
// that none was chosen.
ENGINE_ENUM(HushelGuideType)

enum class WorldMode : int32_t { Day = 1, Night = 2, DayOrNight = 3 };
// DayOrNight is 3, which equals neither Day nor Night. A plain comparison with the current mode
// therefore misses it, while a bit test finds it, as 3 is 1 | 2.
ENGINE_ENUM(WorldMode)

enum class YN : int32_t { False = 0, True = 1 };
// A scoped enum doesn't turn into a bool by itself, so a YN has to be compared with YN::True. A
// number other than 0 and 1 equals neither member.
ENGINE_ENUM(YN)

enum class LockState_Test : int32_t { None = 0, PVPDefenceDeck = 1, LobbyDeck = 2, Locked = 4, Represent = 8 };
// The numbers are powers of two, each with a bit of its own, which is why 3 is left out between
// LobbyDeck and Locked. PVPDefenceDeck and LobbyDeck together would be 1 | 2 = 3, a value without
// a member. The language gives scoped enums no | or & of their own, so combining them takes casts
// to int32_t or operators written for it.
ENGINE_ENUM(LockState_Test)

} // namespace game::TableEnum
