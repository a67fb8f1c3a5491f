namespace ZyrMobile.Data;

// What the player reads: keys of the game's texts, or the texts themselves.
public sealed partial class OptionSet
{
    /// <summary>In place of a switch: the beginner's mark, which the server keeps.</summary>
    public const int BeginnerMark = -1;

    static readonly (string Key, int Index)[][] gamePages =
    [
        [
            ("UIIT_STT_FIRSTSTEP_MARK_SIGN", BeginnerMark), Row("UIIT_STT_QUICKSTATE_COS", GameIndex.CosCondition),
            Row("UIIT_STT_QUICKSTATE_PARTY", GameIndex.PartyMemberStatus), Row("UIIT_STT_QUICKSTATE_MONSTER", GameIndex.MonsterCondition),
            Row("UIIT_MSG_SYSTEM_WND_HIDEMSG", GameIndex.SystemUiAutohide), Row("UIIT_STT_QUICKSTATE_OWNER", GameIndex.SelfCondition),
            Row("UIIT_STT_BLIND_MIREL_COS", GameIndex.HideAbilityPets), Row("UIIT_MSG_QUICK_PARTY_CHARACTER_BUFF", GameIndex.QuickPartyBuff),
            Row("UIIT_STT_FORT_USERMARK_NAME_SIGN", GameIndex.FortressWarMark), Row("UIIT_STT_QUICKPARTY_OPEN_GUIDE", GameIndex.OpenGuide),
            Row("UIIT_CTL_ACTION_LIST_ACTIVE", GameIndex.ActionShortcut),
        ],
        [
            Row("UIIT_STT_GUIDEVIEW_SIGN", GameIndex.GameGuide), Row("UIIT_STT_INVITE_PARTY_SIGN", GameIndex.PartyInvitation),
            Row("UIIT_STT_REQUEST_EXCHANGE_SIGN", GameIndex.ExchangeRequest), Row("UIIT_STT_GET_WHISPER_SIGN", GameIndex.Whisper),
        ],
        [
            Row("UIIT_STT_ONESELF_SIGN", GameIndex.OwnName), Row("UIIT_STT_OTHER_CHAR_SIGN", GameIndex.OtherName),
            Row("UIIT_STT_MONSTER_SIGN", GameIndex.MonsterName), Row("UIIT_STT_NPC_SIGN", GameIndex.NpcName), Row("UIIT_STT_GUILDVIEW_SIGN", GameIndex.GuildName),
        ],
        [
            Row("UIIT_CTL_CAMERA_ROTATE_METHOD1", GameIndex.CameraRotation1), Row("UIIT_CTL_CAMERA_ROTATE_METHOD2", GameIndex.CameraRotation2),
            Row("UIIT_STT_INTRO_USER_MOSTER_BLIND", GameIndex.HighSettingIntro), Row("UIIT_STT_CAUTION_HP", GameIndex.HpWarning),
            Row("UIIT_STT_CAUTION_MP", GameIndex.MpWarning), Row("UIIT_STT_CAUTION_SOUND", GameIndex.WarningSound),
            Row("Ground Walk", GameIndex.GroundWalk), Row("Quick Walk (no wait)", GameIndex.QuickWalk),
        ],
    ];

    static readonly IReadOnlyList<(string Key, int Index)>[] desktopPages =
        [.. gamePages.Select(static page => page.Where(static row => row.Index != (int)GameIndex.GroundWalk).ToArray())];

    /// <summary>By place in a video profile; the first is the preset's.</summary>
    public static IReadOnlyList<string> VideoSlotKeys { get; } =
    [
        "UILM_TEXT_GRAPHIC_QUALITY", "UIIT_STT_SHADOW_DETAIL", "UIIT_STT_SCENERY_SIGHT_RANGE", "UIIT_STT_CHAR_SIGHT_RANGE", "UIIT_STT_WATER_REFLECTION",
        "UIIT_STT_WATER_DETAIL", "UIIT_STT_METAL_DETAIL", "UIIT_STT_LIGHT_EFFECT", "UIIT_STT_FILTERING", "UIIT_STT_TEXTER_DETAIL", "UIIT_STT_LENS_FLAIR",
        "UIIT_STT_BLOOM_EFFECT", "UIIT_STT_DYNAMIC_ANIMATION", "UIIT_STT_EFFECT_QUALITY", "", "UIIT_STT_OPTIMIZE_A_E_EXPRESSION",
    ];

    public static IReadOnlyList<string> BrightnessKeys { get; } = ["UIIT_STT_VERY_DARK", "UIIT_STT_DARK", "UIIT_STT_NORMAL", "UIIT_STT_LIGHT", "UIIT_STT_VERY_LIGHT"];

    /// <summary>What the player is told of a new camera view, with the English text where the game has none.</summary>
    public static IReadOnlyList<(string Key, string Text)> ViewChanged { get; } =
    [
        ("UIIT_STT_CHANGED_SIGHT_FREE_DESC", "Camera angle has been set to Free visual point"),
        ("UIIT_STT_CHANGED_SIGHT_THIRD_PERSON_DESC", "Camera angle has been set to Fixed behind of character"),
        ("UIIT_STT_CHANGED_SIGHT_QUARTER_VIEW_DESC", "Camera angle has been set to Fixed height point"),
    ];

    /// <summary>The switches on one of four pages of the option window, with the keys of their texts.</summary>
    /// <param name="desktop">Leaves out what only fingers need.</param>
    public static IReadOnlyList<(string Key, int Index)> GamePageRows(int page, bool desktop) =>
        (uint)page >= gamePages.Length ? [] : desktop ? desktopPages[page] : gamePages[page];

    static (string, int) Row(string key, GameIndex index) => (key, (int)index);
}
