/*
 * Ties the number of a refusal to the text that the player reads. One partial class names the
 * codes that the rules in SkillUseRules raise by themselves; the other holds tables from a code to
 * an entry with a text key. The named codes are also keys of the skill table, so a refusal found
 * here and one with the same number from the server lead to the same text.
 */
namespace ZyrMobile.Net;

// Why a skill can't be used, as far as the game itself finds out. The server knows more reasons; what the player reads stands below.
public static partial class SkillUseRules
{
    /// <summary>
    /// Decide and CheckTarget return these inside a Message decision. A changed value moves the
    /// refusal and its key in SkillTexts together, but the server's old number would then no longer
    /// find that text.
    /// </summary>
    public const ushort CoolingDownCode = 0x3005, WrongTargetCode = 0x3006, NoTargetCode = 0x3011, UntouchableCode = 0x3020,
        RidingCode = 0x3021, PartyMemberCode = 0x3022, PartyMemberCosCode = 0x3023;
}

// What the player reads when a skill, an attack or another action can't be done.
public static partial class ServerMessages
{
    /// <summary>
    /// Entries are set through the indexer, so a repeated key doesn't throw: the later line
    /// silently replaces the earlier one. If CoolingDownCode became 0x3007, for example, its text
    /// would be lost to the 0x3007 line further down. The numbers have gaps, such as 0x3009 to
    /// 0x300B and 0x303A, so a lookup must expect a missing key. Several codes share a text, as
    /// 0x3006 and 0x3042 do, or 0x3044, 0x3045 and 0x3047; a text therefore doesn't tell which code
    /// led to it.
    /// </summary>
    static readonly Dictionary<ushort, Entry> SkillTexts = new()
    {
        [0x3003] = new(S, "UIIT_SKILL_USE_FAIL_NOTLEARN"),
        [0x3004] = new(W, "UIIT_SKILL_USE_FAIL_NOTENOUGHMP"),
        [SkillUseRules.CoolingDownCode] = new(N, "UIIT_SKILL_USE_FAIL_TIMEDELAY_COOL_TIME"),
        [SkillUseRules.WrongTargetCode] = new(S, "UIIT_SKILL_USE_FAIL_WRONGTARGET"),
        [0x3007] = new(S, "UIIT_SKILL_USE_FAIL_WRONGDISTANCE"),
        [0x3008] = new(W, "UIIT_SKILL_USE_FAIL_NOTENOUGHLEVEL"),
        [0x300C] = new(S, "UIIT_SKILL_USE_FAIL_OVERLAP"),
        [0x300D] = new(W, "UIIT_SKILL_USE_FAIL_WRONGWEAPON"),
        [0x300E] = new(W, "UIIT_SKILL_USE_FAIL_RUNOUT_AMMO"),
        [0x300F] = new(W, "UIIT_SKILL_USE_FAIL_BROKEN_WEAPON"),
        [0x3010] = new(W, "UIIT_SKILL_USE_FAIL_PATH_INTERRUPTED"),
        [SkillUseRules.NoTargetCode] = new(S, "UIIT_SKILL_USE_FAIL_NONESELECTETARGET"),
        [0x3012] = new(W, "UIIT_SKILL_USE_FAIL_RESURRECT"),
        [0x3013] = new(W, "UIIT_SKILL_USE_FAIL_NOTENOUGHHP"),
        [0x3014] = new(S, "UIIT_MSG_SKILL_USE_FAIL_DAILY_PKLIMIT_EXCEEDED"),
        [0x3015] = new(S, "UIIT_MSG_SKILL_USE_FAIL_TOTAL_PKLIMIT_EXCEEDED"),
        [0x3016] = new(S, "UIIT_MSG_SKILL_USE_FAIL_YOUR_LEVEL_TOO_LOW_TO_PK"),
        [0x3017] = new(S, "UIIT_MSG_SKILL_USE_FAIL_TARGET_LEVEL_TOO_LOW_TO_PK"),
        [0x3018] = new(WS, "UIIT_MSG_SKILL_USE_FAIL_ITS_NOT_A_BATTLE_FIELD"),
        [0x3019] = new(WS, "UIIT_MSG_SKILL_USE_FAIL_WAITFOR_JOB_ACTIVATE"),
        [SkillUseRules.UntouchableCode] = new(WS, "UIIT_MSG_SKILL_USE_FAIL_CANT_ATTACK_TEMPORARILY"),
        [SkillUseRules.RidingCode] = new(WS, "UIIT_MSG_SKILL_USE_FAIL_CANT_USESKILL_IN_RIDESTATE"),
        [SkillUseRules.PartyMemberCode] = new(WS, "UIIT_MSG_SKILL_USE_FAIL_CANT_ATTACK_PARTY_MEMBER"),
        [SkillUseRules.PartyMemberCosCode] = new(WS, "UIIT_MSG_SKILL_USE_FAIL_CANT_ATTACK_PARTYMEMBERS_COS"),
        [0x3024] = new(WS, "UIIT_MSG_SKILL_USE_FAIL_CANT_ATTACK_CARAVAN_LEVEL1"),
        [0x3025] = new(S, "UIIT_MSG_SKILL_USE_FAIL_PK_PROHIBITED_IN_THIS_SERVER"),
        [0x3028] = new(S, "UIIT_STT_SKILLUSE_FAIL_CANT_BATTLE_STATE"),
        [0x3029] = new(S, "UIIT_STT_SKILL_USE_FAIL_OVERLAP_COUNT"),
        [0x3030] = new(S, "UIIT_STT_EU_BAN_TRANS_SKILL"),
        [0x3031] = new(S, "UIIT_STT_EU_BAN_HAWN_TRANS"),
        [0x3032] = new(S, "UIIT_STT_SKILL_USE_FAIL_MUSICAL_RANGE"),
        [0x3033] = new(S, "UIIT_STT_SKILL_USE_FAIL_MONSTER_CLASS"),
        [0x3034] = new(S, "UIIT_STT_SKILL_USE_DO_STEALTH"),
        [0x3035] = new(S, "UIIT_STT_SKILL_USE_FAIL_TARGET_LV"),
        [0x3036] = new(S, "UIIT_STT_SKILL_USE_FAIL_GROGGY"),
        [0x3037] = new(S, "UIIT_MSG_QUEST_ERR_CANNOT_MAKE_TRAP"),
        [0x3038] = new(S, "UIIT_MSG_QUEST_ERR_CANNOT_MAKE_TRAP_EXIST_MONSTER"),
        [0x3039] = new(S, "UIIT_SKILL_USE_FAIL_DUPLICATE"),
        [0x303B] = new(S, "UIIT_MSG_FORT_BATTLE_ERR_CANT_ATTACK_GUILD"),
        [0x303C] = new(S, "UIIT_MSG_FORT_BATTLE_ERR_CANT_ATTACK_ALLYGUILD"),
        [0x303D] = new(S, "UIIT_MSG_FORT_BATTLE_ERR_CAN_ATTACK_ONLYSIEGEWEAPON"),
        [0x303E] = new(S, "UIIT_MSG_FORT_BATTLE_ERR_CAN_ATTACK_DEFGUILD"),
        [0x303F] = new(S, "UIIT_MSG_FORT_BATTLE_ERR_CAN_ATTACK_ATTGUILD"),
        [0x3040] = new(S, "UIIT_MSG_FORT_STRUCTURE_ACTION_ERROR_NOTDESTROYGUARD"),
        [0x3041] = new(S, "UIIT_MSG_FORT_BATTLE_ERR_CAN_ONLYPERIODFORT"),
        [0x3042] = new(S, "UIIT_SKILL_USE_FAIL_WRONGTARGET"),
        [0x3043] = new(S, "UIIT_MSG_FORT_BATTLE_ERR_CAN_ONLYPERIODFORT"),
        [0x3044] = new(S, "UIIT_MSG_FORT_STRUCTURE_ACTION_ERROR_06"),
        [0x3045] = new(S, "UIIT_MSG_FORT_STRUCTURE_ACTION_ERROR_06"),
        [0x3046] = new(S, "UIIT_MSG_FORT_STRUCTURE_ACTION_ERROR_DELAYTIME"),
        [0x3047] = new(S, "UIIT_MSG_FORT_STRUCTURE_ACTION_ERROR_06"),
        [0x3048] = new(S, "UIIT_MGS_ARENA_FLAG_OWNER_CANT_USE_SKILL"),
    };

    /// <summary>
    /// These keys start at 0x4001 and overlap none in SkillTexts, so a code is found in at most one
    /// of the two tables, whichever is searched first.
    /// </summary>
    static readonly Dictionary<ushort, Entry> ActionTexts = new()
    {
        [0x4001] = new(S, "UIIT_SKILL_USE_FAIL_SEALED"),
        [0x4002] = new(S, "UIIT_SKILL_USE_FAIL_SEALED"),
        [0x4003] = new(N, ""),
        [0x4004] = new(N, ""),
        [0x4005] = new(S, "UIIT_MSG_COS_BAN_FOLLOW_COS"),
    };
}
