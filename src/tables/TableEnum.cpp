/*
 * Lists the members of each enum that TableEnum.h declares, by name only; the numbers stand in the
 * header alone. The lists are written by hand, so a member added to an enum is missing from its
 * list until it gets a MEMBER here, and a new enum needs an ENUM_TABLE of its own. Enums and
 * members come in the same order as in the header, which lets the two be compared side by side.
 * Everything is inside game::TableEnum, where the enums themselves are declared.
 */
#include "tables/TableEnum.h"

namespace game::TableEnum {

// A member's place in its list isn't its number. ChapterType has PVP in the fourth place with the
// number 99 and Train in the fifth with 4; SkillType starts with None, which is 999, and has Stand
// (6) ahead of Condition (5); StageDeck has DefensePVP, which is -3, between 3 and 21. Numbers may
// also be left out, as 4 is in battleType. Spelling and case must be those of the header:
// checkRange has none where AbilityID has None, and ActionCondition has Poision where AbilityID
// has Poison.
ENUM_TABLE(AbilityAction, MEMBER(None), MEMBER(Stun))

ENUM_TABLE(AbilityID, MEMBER(None), MEMBER(Speed_Up), MEMBER(Heal_TargetHP), MEMBER(Target_Off), MEMBER(Attack_Up),
           MEMBER(MaxHP_Up), MEMBER(Critical_Up), MEMBER(Super_Armor), MEMBER(Damage_Immune), MEMBER(Armor_Up),
           MEMBER(CleanUp), MEMBER(Debuff_Immune), MEMBER(Revive), MEMBER(SkillGaugeUp), MEMBER(Invincibility),
           MEMBER(Steal_All), MEMBER(Shield), MEMBER(Barrier), MEMBER(HP_Absorb), MEMBER(Reflect_Damage),
           MEMBER(Heal_CastATK), MEMBER(Critical_Dam_Up), MEMBER(Vampire), MEMBER(Provoke), MEMBER(Slow), MEMBER(Stun),
           MEMBER(Freeze), MEMBER(Silence), MEMBER(Poison), MEMBER(Atk_Down), MEMBER(Critical_Down),
           MEMBER(Buff_Remove), MEMBER(Shock), MEMBER(Burn), MEMBER(Armor_Down), MEMBER(SkillGaugeDown),
           MEMBER(Provoke_Target), MEMBER(Buff_Immune), MEMBER(Manaburn), MEMBER(Shock_Damage),
           MEMBER(Critical_Dam_Down), MEMBER(Confusion), MEMBER(Summon), MEMBER(TransActor1), MEMBER(CurrentSkillCool),
           MEMBER(TransActor2), MEMBER(Extra_Damage), MEMBER(BackAttack), MEMBER(Boss_Stun), MEMBER(Boss_Attack_Up),
           MEMBER(Boss_Armor_Up), MEMBER(Skill_Damage_Up), MEMBER(PVP_AllDamage_UP), MEMBER(STAGE_BUFF_EXP),
           MEMBER(STAGE_BUFF_GOLD), MEMBER(STAGE_BUFF_BATTERY_X), MEMBER(STAGE_BUFF_ATTACK_UP),
           MEMBER(STAGE_BUFF_CRITICAL_UP), MEMBER(STAGE_BUFF_ARMOR_UP), MEMBER(GOODS_BUFF_CRYSTAL),
           MEMBER(GOODS_BUFF_BATTERY), MEMBER(GOODS_BUFF_CRYSTAL_LOGIN), MEMBER(GOODS_BUFF_BATTERY_LOGIN),
           MEMBER(Revive_2), MEMBER(Aura_Main_Common), MEMBER(Aura_Speed_Up), MEMBER(Aura_Attack_Up),
           MEMBER(Aura_Armor_Up), MEMBER(Aura_Heal_CastATK), MEMBER(Aura_Slow), MEMBER(Aura_Atk_Down),
           MEMBER(Aura_Armor_Down))

ENUM_TABLE(AbilityParamType, MEMBER(None), MEMBER(String), MEMBER(Million_Percent))

ENUM_TABLE(AbilityRemoveType, MEMBER(None), MEMBER(Remove), MEMBER(Immune))

ENUM_TABLE(AbilityTarget, MEMBER(None), MEMBER(Only_Me), MEMBER(Apply_Target))

ENUM_TABLE(AbilityType, MEMBER(None), MEMBER(Update), MEMBER(Tick), MEMBER(Once), MEMBER(Interval))

ENUM_TABLE(AchvCategory, MEMBER(None), MEMBER(Story), MEMBER(Stage), MEMBER(User), MEMBER(Item), MEMBER(PVP),
           MEMBER(Character))

ENUM_TABLE(ActionCondition, MEMBER(None), MEMBER(Atk), MEMBER(Skill), MEMBER(Tag_Skill), MEMBER(Die), MEMBER(Hit),
           MEMBER(Down), MEMBER(Freeze), MEMBER(Stun), MEMBER(Slow), MEMBER(Poision), MEMBER(Burn), MEMBER(Shock),
           MEMBER(Immune_Succes), MEMBER(Heal), MEMBER(Invisible), MEMBER(Provoke), MEMBER(Revive),
           MEMBER(attackCritical), MEMBER(skillCritical), MEMBER(cancleActiveSkill), MEMBER(hitDamage),
           MEMBER(gameStart), MEMBER(Skill_Hit), MEMBER(Tag_Skill_Hit), MEMBER(All_Action))

ENUM_TABLE(Apply, MEMBER(None), MEMBER(Apply))

ENUM_TABLE(applyCheckType, MEMBER(Enemy), MEMBER(Alliance), MEMBER(AllianceWithMyself), MEMBER(Everything),
           MEMBER(Myself))

ENUM_TABLE(AutoAbilityID, MEMBER(None))

ENUM_TABLE(battleType, MEMBER(None), MEMBER(Pvp), MEMBER(PvpAsync), MEMBER(stage), MEMBER(wanted), MEMBER(dungeon))

ENUM_TABLE(BuffTitle, MEMBER(None), MEMBER(Event), MEMBER(Item), MEMBER(Friend), MEMBER(Contents))

ENUM_TABLE(BuffType, MEMBER(None), MEMBER(Buff), MEMBER(Debuff), MEMBER(Skill_Damage_Up))

ENUM_TABLE(ChapterType, MEMBER(Normal), MEMBER(Weekly), MEMBER(Wanted), MEMBER(PVP), MEMBER(Train))

ENUM_TABLE(checkRange, MEMBER(none), MEMBER(All), MEMBER(Target))

ENUM_TABLE(checkSection, MEMBER(none), MEMBER(specific))

ENUM_TABLE(conditionSkillType, MEMBER(Normal), MEMBER(Active), MEMBER(Tag), MEMBER(Passive), MEMBER(Die), MEMBER(Stand),
           MEMBER(none))

ENUM_TABLE(Country, MEMBER(ALL), MEMBER(JA_JP), MEMBER(EN_US), MEMBER(KO_KR), MEMBER(ZH_CN))

ENUM_TABLE(decoType, MEMBER(Wall), MEMBER(Floor), MEMBER(Curtain), MEMBER(Desk), MEMBER(Bed), MEMBER(Bookshelf),
           MEMBER(Wardrobe), MEMBER(Table), MEMBER(Cabinet), MEMBER(LightMain), MEMBER(LightBed), MEMBER(LightStand),
           MEMBER(LobbyItem))

ENUM_TABLE(dialog_type, MEMBER(QUEST), MEMBER(TUTORIAL), MEMBER(SCENE), MEMBER(QUEST_SUB), MEMBER(SCENE_INGAME),
           MEMBER(CHAR_FRIEND))

ENUM_TABLE(dialog_value2, MEMBER(NONE), MEMBER(BATTLE_PREV), MEMBER(WAVE1_PREV), MEMBER(WAVE1_NEXT), MEMBER(WAVE2_PREV),
           MEMBER(WAVE2_NEXT), MEMBER(WAVE3_PREV), MEMBER(WAVE3_NEXT), MEMBER(BATTLE_NEXT), MEMBER(SCENE_PHASE1),
           MEMBER(SCENE_PHASE2), MEMBER(SCENE_PHASE3), MEMBER(SCENE_PHASE4), MEMBER(SCENE_PHASE5), MEMBER(SCENE_PHASE6),
           MEMBER(SCENE_PHASE7), MEMBER(SCENE_PHASE8), MEMBER(SCENE_PHASE9), MEMBER(SCENE_PHASE10),
           MEMBER(SCENE_PHASE11), MEMBER(SCENE_PHASE12), MEMBER(SCENE_PHASE13), MEMBER(SCENE_PHASE14),
           MEMBER(SCENE_PHASE15), MEMBER(SCENE_PHASE16), MEMBER(SCENE_PHASE17), MEMBER(SCENE_PHASE18),
           MEMBER(SCENE_PHASE19), MEMBER(SCENE_PHASE20))

ENUM_TABLE(directType, MEMBER(None), MEMBER(World), MEMBER(Chapter), MEMBER(Stage), MEMBER(EventPop), MEMBER(Area))

ENUM_TABLE(eventLog, MEMBER(app_open_event), MEMBER(registration), MEMBER(login), MEMBER(tutorial_complete),
           MEMBER(level_achieved), MEMBER(invite), MEMBER(share), MEMBER(rated), MEMBER(level_achieved_10),
           MEMBER(level_achieved_20), MEMBER(level_achieved_30), MEMBER(level_achieved_40), MEMBER(vip_user),
           MEMBER(_100stamina_user), MEMBER(pvpticket_user), MEMBER(chapter_1_clear), MEMBER(nightmode_clear))

ENUM_TABLE(Formula, MEMBER(Only_One), MEMBER(And), MEMBER(Or))

ENUM_TABLE(Gender, MEMBER(Male), MEMBER(Female))

ENUM_TABLE(goalCompleteType, MEMBER(NONE), MEMBER(COUNT_CLEAR), MEMBER(COUNT_KILL), MEMBER(COUNT_COMPLETE),
           MEMBER(COUNT_QZ_GROWTH), MEMBER(COUNT_GACHA), MEMBER(COUNT_ITEM_FIT), MEMBER(COUNT_GRADE_UP),
           MEMBER(COUNT_SOUL_TRANS), MEMBER(COUNT_GET_ALL), MEMBER(COUNT_GET), MEMBER(COUNT_USE),
           MEMBER(COUNT_QZ_LEVEL), MEMBER(COUNT_USER_LEVEL), MEMBER(COUNT_USE_ACTIVE), MEMBER(COUNT_USE_TAG),
           MEMBER(COUNT_DAMAGE), MEMBER(COUNT_CLEAR_TIME), MEMBER(COUNT_LOG_IN), MEMBER(COUNT_SNS),
           MEMBER(COUNT_QUEST_ITEM), MEMBER(COUNT_FRND), MEMBER(COUNT_CODEXA), MEMBER(COUNT_COMP_PAGE),
           MEMBER(COUNT_HAVE), MEMBER(COUNT_PVP_TIER), MEMBER(COUNT_GRADE), MEMBER(COUNT_COMP_TRACE),
           MEMBER(COUNT_RANK_UP), MEMBER(COUNT_SKILL_LV), MEMBER(COUNT_FRND_MEDAL), MEMBER(COUNT_FRNDPOINT_SEND),
           MEMBER(COUNT_FRNDPOINT_RCV), MEMBER(COUNT_FRNDLIKE_SEND), MEMBER(COUNT_FRNDLIKE_RCV), MEMBER(COUNT_ENTRANCE))

ENUM_TABLE(goalValueType, MEMBER(NONE), MEMBER(ChapterID), MEMBER(StageID), MEMBER(CharacterID), MEMBER(ItemID),
           MEMBER(ItemType), MEMBER(equipCharGroup), MEMBER(AbilityGroup), MEMBER(QuestType), MEMBER(Level),
           MEMBER(Rank), MEMBER(Tribe), MEMBER(Win), MEMBER(Lose), MEMBER(Damage), MEMBER(Survive), MEMBER(SNS),
           MEMBER(Seconds), MEMBER(AreaID), MEMBER(QuestID), MEMBER(CharType), MEMBER(CurrentFriends), MEMBER(PVPTier),
           MEMBER(SkillLevel), MEMBER(UserLevel), MEMBER(ItemGroupID), MEMBER(ItemGrade), MEMBER(StageType),
           MEMBER(StageGroup), MEMBER(HaveAmount))

ENUM_TABLE(GoodsCategory, MEMBER(None), MEMBER(Crystal), MEMBER(Gold), MEMBER(Medal), MEMBER(Item), MEMBER(RandomPick),
           MEMBER(Pvp), MEMBER(Package), MEMBER(Code))

ENUM_TABLE(imageType, MEMBER(Normal), MEMBER(Book), MEMBER(Sign))

ENUM_TABLE(ImmuneType, MEMBER(None), MEMBER(Param), MEMBER(Time))

ENUM_TABLE(Inven, MEMBER(None), MEMBER(Soul), MEMBER(Equip), MEMBER(Etc), MEMBER(Parts), MEMBER(LobbyDeco),
           MEMBER(Trophy))

ENUM_TABLE(InvenType, MEMBER(MEDAL), MEMBER(COMMON))

ENUM_TABLE(ItemType, MEMBER(None), MEMBER(Soul), MEMBER(Equip), MEMBER(Equip_Unique), MEMBER(Char_Exp),
           MEMBER(Char_Rankup), MEMBER(Char_Skill_Lvup), MEMBER(Battery_Item), MEMBER(Ability_Item),
           MEMBER(Choice_Item), MEMBER(Train_Revive), MEMBER(Train_Heal), MEMBER(Upgrade_Item),
           MEMBER(Battery_Overload), MEMBER(Goods), MEMBER(Shop_Bonus), MEMBER(RandomPick_Ticket),
           MEMBER(Shop_RandomID), MEMBER(Shop_RandomTicket), MEMBER(Shop_RandomPickStepUp), MEMBER(RandomPick_Item),
           MEMBER(Char), MEMBER(Parts_Hair), MEMBER(Parts_Face), MEMBER(Parts_Top), MEMBER(Parts_Bottom),
           MEMBER(Parts_Shoes), MEMBER(Parts_Cap), MEMBER(Parts_Glasses), MEMBER(Parts_Watch), MEMBER(Wanted_Item),
           MEMBER(Shop_Ability), MEMBER(Seasonpass_Premium), MEMBER(Lobbydeco), MEMBER(Lobbydeco_Wall),
           MEMBER(Lobbydeco_Floor), MEMBER(Lobbydeco_Curtain), MEMBER(Lobbydeco_Desk), MEMBER(Lobbydeco_Bed),
           MEMBER(Lobbydeco_Bookshelf), MEMBER(Lobbydeco_Wardrobe), MEMBER(Lobbydeco_Table), MEMBER(Lobbydeco_Cabinet),
           MEMBER(Lobbydeco_LightMain), MEMBER(Lobbydeco_LightBed), MEMBER(Lobbydeco_LightStand),
           MEMBER(Lobbydeco_LobbyItem), MEMBER(TROPHY), MEMBER(Package), MEMBER(User_Frame))

ENUM_TABLE(lableType, MEMBER(Grade), MEMBER(Medal), MEMBER(Item))

ENUM_TABLE(limitedType, MEMBER(None), MEMBER(Theme))

ENUM_TABLE(LogKey, MEMBER(None), MEMBER(PatchType), MEMBER(QuestID), MEMBER(Stage))

ENUM_TABLE(MedalType, MEMBER(Unknown), MEMBER(Unit), MEMBER(Spell))

ENUM_TABLE(mobType, MEMBER(normal), MEMBER(boss), MEMBER(lastBoss))

ENUM_TABLE(Mode, MEMBER(MODE_EASY), MEMBER(MODE_NORMAL), MEMBER(MODE_HARD))

ENUM_TABLE(MotionCacel, MEMBER(None), MEMBER(All_Cancel), MEMBER(Skill_Cancel))

ENUM_TABLE(ObtainType, MEMBER(Text), MEMBER(Stage), MEMBER(Goods_Random), MEMBER(Goods_Shop), MEMBER(Goods_PVP),
           MEMBER(Legendary), MEMBER(Fusion), MEMBER(TreasurePass))

ENUM_TABLE(pageType, MEMBER(Normal), MEMBER(Special))

ENUM_TABLE(Parts, MEMBER(Hair), MEMBER(Face), MEMBER(Top), MEMBER(Bottom), MEMBER(Shoes), MEMBER(Cap), MEMBER(Glasses),
           MEMBER(Watch))

ENUM_TABLE(PartsVariable, MEMBER(none), MEMBER(a), MEMBER(b), MEMBER(c))

ENUM_TABLE(PickType, MEMBER(Random), MEMBER(Choice))

ENUM_TABLE(PositionType, MEMBER(Attack_Type), MEMBER(Armor_Type), MEMBER(Vital_Type), MEMBER(Weaken_Type),
           MEMBER(Support_Type), MEMBER(Recovery_Type))

ENUM_TABLE(PostType, MEMBER(FriendPointSend), MEMBER(FriendPointHelp), MEMBER(RewardWanted), MEMBER(RewardWeeklyPvp),
           MEMBER(RewardPromotion), MEMBER(RewardReturnPromotion), MEMBER(RewardWeeklyQuest),
           MEMBER(RewardAccountBonus), MEMBER(MaxItem), MEMBER(RewardLoginBonus), MEMBER(RewardSyncPvp),
           MEMBER(ShopPackage), MEMBER(RewardTerm), MEMBER(RewardEvent), MEMBER(ZTGT), MEMBER(NoticeNormal),
           MEMBER(NoticeError), MEMBER(NoticeMaintenance), MEMBER(NoticePromotion), MEMBER(RewardSeasonpass))

ENUM_TABLE(ProjectileTargetType, MEMBER(aggroTarget), MEMBER(conditionTarget))

ENUM_TABLE(QuestType, MEMBER(Main_Quest), MEMBER(Sub_Quest), MEMBER(Repeat_Quest), MEMBER(Limited_Quest),
           MEMBER(Achievement), MEMBER(Tutorial), MEMBER(Scene), MEMBER(HiddenAchievement), MEMBER(Review),
           MEMBER(Weekly_Reset_Quest), MEMBER(Daily_Reset_Quest), MEMBER(Guide_Quest))

ENUM_TABLE(RANK, MEMBER(E_Rank), MEMBER(D_Rank), MEMBER(C_Rank), MEMBER(B_Rank), MEMBER(A_Rank), MEMBER(S_Rank))

ENUM_TABLE(RemoveAbilityID, MEMBER(BuffAll), MEMBER(DebuffAll))

ENUM_TABLE(RemoveAmount, MEMBER(None), MEMBER(Remove_1), MEMBER(Remove_2), MEMBER(Remove_3), MEMBER(Remove_4),
           MEMBER(Remove_5), MEMBER(Remove_ALL))

ENUM_TABLE(replay, MEMBER(ALL), MEMBER(STAGE_FIRST), MEMBER(QUEST_CLEAR))

ENUM_TABLE(resetType, MEMBER(NONE), MEMBER(DAILY), MEMBER(WEEKLY))

ENUM_TABLE(rewardType, MEMBER(REWARD_STAGE), MEMBER(REWARD_QUEST), MEMBER(REWARD_PVPRANKING), MEMBER(REWARD_WEEK),
           MEMBER(REWARD_CODEXA), MEMBER(REWARD_PASS), MEMBER(REWARD_OVERLOAD))

ENUM_TABLE(scene, MEMBER(None), MEMBER(LobbyScene), MEMBER(CustomizeScene), MEMBER(BattleScene))

ENUM_TABLE(ShopGoodsResetType, MEMBER(None), MEMBER(Daily), MEMBER(Weekly), MEMBER(Monthly), MEMBER(Season))

ENUM_TABLE(SkillType, MEMBER(None), MEMBER(Normal), MEMBER(Active), MEMBER(Tag), MEMBER(Passive), MEMBER(Die),
           MEMBER(Stand), MEMBER(Condition), MEMBER(Aura))

ENUM_TABLE(SkillUseType, MEMBER(NoneTargetSkill), MEMBER(TargetSkill))

ENUM_TABLE(StageDeck, MEMBER(None), MEMBER(PVE), MEMBER(SyncPVP), MEMBER(AsyncPVP), MEMBER(DefensePVP), MEMBER(Weekly1),
           MEMBER(Weekly2), MEMBER(Weekly3), MEMBER(Weekly4), MEMBER(Weekly5), MEMBER(Lobby), MEMBER(Train),
           MEMBER(EventRental))

ENUM_TABLE(StageType, MEMBER(None), MEMBER(Pve), MEMBER(Pvp), MEMBER(AsyncPvp), MEMBER(Lobby), MEMBER(Tutorial),
           MEMBER(NpcPvp), MEMBER(Wanted), MEMBER(Weekly), MEMBER(Escort), MEMBER(Defense), MEMBER(Sneak),
           MEMBER(Mystery), MEMBER(SubQuest), MEMBER(Train), MEMBER(Event), MEMBER(Weekly1), MEMBER(Weekly2),
           MEMBER(Weekly3), MEMBER(Weekly4), MEMBER(Weekly5), MEMBER(EventRental), MEMBER(AllPve), MEMBER(AllPvp),
           MEMBER(All))

ENUM_TABLE(StageVersus, MEMBER(None), MEMBER(Pve), MEMBER(Pvp))

ENUM_TABLE(StateEffectType, MEMBER(None), MEMBER(MoveSpeed), MEMBER(Attack), MEMBER(Defense), MEMBER(Fainting),
           MEMBER(Stiff))

ENUM_TABLE(StealAmount, MEMBER(None), MEMBER(Steal_1), MEMBER(Steal_2), MEMBER(Steal_3), MEMBER(Steal_All))

ENUM_TABLE(subCondition, MEMBER(none), MEMBER(crrentHp50Less), MEMBER(crrentHp50Over), MEMBER(crrentSkillGauge50Less),
           MEMBER(crrentSkillGauge50Over), MEMBER(applyBuff), MEMBER(applyDebuff), MEMBER(lastMan))

ENUM_TABLE(tagAiType, MEMBER(Easy), MEMBER(Normal), MEMBER(Hard))

ENUM_TABLE(TargetReset, MEMBER(None), MEMBER(Distance_Reset), MEMBER(Look_Me), MEMBER(Look_Target))

ENUM_TABLE(toggle, MEMBER(DAY), MEMBER(NIGHT))

ENUM_TABLE(TranceActorNo, MEMBER(None), MEMBER(Orignal), MEMBER(TransActor1), MEMBER(TransActor2))

ENUM_TABLE(TRIBE, MEMBER(Lustral), MEMBER(Gloam), MEMBER(Kindle), MEMBER(Arcane), MEMBER(Driftor), MEMBER(Valor),
           MEMBER(Stout), MEMBER(Fluxen), MEMBER(Umbral), MEMBER(Nethral), MEMBER(Player))

ENUM_TABLE(TutorialScene, MEMBER(RankUp), MEMBER(SkillUp), MEMBER(Fusion), MEMBER(LevelUp), MEMBER(Equip),
           MEMBER(Wanted), MEMBER(Tag), MEMBER(ShowSkillInfo), MEMBER(Codexa), MEMBER(AsyncPvp), MEMBER(Weekly),
           MEMBER(WeeklyBoss), MEMBER(PveMode), MEMBER(Quest), MEMBER(Pvp), MEMBER(Lose), MEMBER(Train),
           MEMBER(TrainAttack), MEMBER(QuestClear))

ENUM_TABLE(TYPE, MEMBER(Melee_Dealer), MEMBER(Tanker), MEMBER(Range_Dealer), MEMBER(Debuffer), MEMBER(Supporter))

ENUM_TABLE(UILinkType, MEMBER(None), MEMBER(UI), MEMBER(Scene), MEMBER(Webview), MEMBER(WebpageLink), MEMBER(Coupon),
           MEMBER(GuideKit))

ENUM_TABLE(UnitAttributeType, MEMBER(Normal), MEMBER(Heavy), MEMBER(Flying), MEMBER(Slip))

ENUM_TABLE(unlockType, MEMBER(NONE), MEMBER(QUEST), MEMBER(GOODS), MEMBER(SPECIAL))

ENUM_TABLE(ValueType, MEMBER(IncreaseAbs), MEMBER(DecreaseAbs), MEMBER(IncreaseRatio), MEMBER(DecreaseRatio),
           MEMBER(Exchange))

ENUM_TABLE(variation, MEMBER(None), MEMBER(Increase), MEMBER(Decrease))

ENUM_TABLE(HushelGuideType, MEMBER(Talk), MEMBER(QuestReward), MEMBER(QuestEvent), MEMBER(PvpReward), MEMBER(ShopEvent),
           MEMBER(Day), MEMBER(BatteryMax), MEMBER(TicketMax), MEMBER(WantedEvent), MEMBER(NewQZ), MEMBER(NewMedal),
           MEMBER(NewItem), MEMBER(NotUsed), MEMBER(NewFriend), MEMBER(NewMail), MEMBER(AchieveReward),
           MEMBER(SeasonPassReward))

ENUM_TABLE(WorldMode, MEMBER(Day), MEMBER(Night), MEMBER(DayOrNight))

ENUM_TABLE(YN, MEMBER(False), MEMBER(True))

ENUM_TABLE(LockState_Test, MEMBER(None), MEMBER(PVPDefenceDeck), MEMBER(LobbyDeck), MEMBER(Locked), MEMBER(Represent))

} // namespace game::TableEnum
