namespace ZyrMobile.Data;

// Which key does what at first. What then happens stands in WorldInput.KeyActions.
public sealed partial class OptionSet
{
    /// <summary>Keys that nobody can bind: 1 uses the first skill beside the attack button, F1 puts on the first weapon set, and the next ones go on from there.</summary>
    public const uint FirstSkillKey = '1', FirstWeaponSetKey = F1;

    /// <summary>F9 turns to the next view of the camera, F10 opens the item mall, and F12 hides the interface.</summary>
    public const uint CameraKey = F1 + 8, MallKey = F1 + 9, HideInterfaceKey = F1 + 11;

    /// <summary>The arrow keys walk.</summary>
    public const uint WalkLeftKey = 37, WalkOnKey = 38, WalkRightKey = 39, WalkBackKey = 40;

    const uint F1 = 112;
    const uint None = 0, Tab = 9, PageUp = 33, PageDown = 34, End = 35, Home = 36, Insert = 45, Delete = 46;

    /// <summary>What the player can bind: each action with the key of its text and its first key, in their order.</summary>
    static readonly (KeyAction Action, string Label, uint Key)[] actions =
    [
        (KeyAction.Character, "UIIT_STT_CHARACTER", 'C'),
        (KeyAction.Bag, "UIIT_STT_INVENTORY", 'I'),
        (KeyAction.Skills, "UIIT_STT_SKILL", 'S'),
        (KeyAction.Actions, "UIIT_STT_ACTION", 'A'),
        (KeyAction.Party, "UIIT_STT_PARTY", 'P'),
        (KeyAction.Quests, "UIIT_STT_QUEST", 'Q'),
        (KeyAction.Community, "UIIT_STT_COMMUNITY", 'U'),
        (KeyAction.WorldMap, "UIIT_STT_WORLDMAP", 'M'),
        (KeyAction.Rage, "UIIT_STT_HWANMODE", Tab),
        (KeyAction.Help, "UIIT_STT_HELP", 'H'),
        (KeyAction.ShowDrops, "UIIT_STT_VIEW_DROPPED_ITEM", 'Z'),
        (KeyAction.RightButton, "UIIT_STT_MOUSE_RIGHT_BUTTON", 'X'),
        (KeyAction.SitOrStand, "UIIT_STT_TOGGLE_CONTENTS_MENU_SITDOWNSTAND", 'N'),
        (KeyAction.PickUp, "UIIT_STT_TOGGLE_CONTENTS_MENU_AUTOGET", 'G'),
        (KeyAction.PetWindow, "UIIT_STT_OPTION_COS_INFO", Insert),
        (KeyAction.RidePet, "UIIT_STT_OPTION_COS_RIDE", Home),
        (KeyAction.DismissPet, "UIIT_STT_OPTION_COS_SUMMONCANCEL", PageUp),
        (KeyAction.PetFollows, "UIIT_STT_OPTION_COS_FOLLOW", Delete),
        (KeyAction.PetAttacks, "UIIT_STT_OPTION_COS_ATTACK", End),
        (KeyAction.PetMode, "UIIT_STT_OPTION_COS_AI", PageDown),
        (KeyAction.Reply, "UIIT_CTL_REPLY_TT", 'R'),
        (KeyAction.AutoPotion, "UIIT_PAG_MACROPOTION_TITLE", 'T'),
        (KeyAction.NextPet, "UIIT_STT_OPTION_COS", 'W'),
        (KeyAction.PartyMatching, "UIIT_CTL_PARTYMATCH_MAINBUTTEN", 'E'),
        (KeyAction.Alchemy, "UIIT_CTL_ALCHEMYBOX", 'Y'),
        (KeyAction.EnemyPlayer, "UIIT_STT_ENEMYUSER_SELECT_KEY", None),
        (KeyAction.RecentTarget, "UIIT_STT_LATEST_TARGET", None),
        (KeyAction.AssistTarget, "UIIT_STT_ASSIST_TARGET", None),
        (KeyAction.FaceTarget, "UIIT_STT_FACE_TARGET", None),
        (KeyAction.HideObjects, "UIIT_STT_USER_MOSTER_BLIND", 'V'),
        (KeyAction.Academy, "UIIT_CTL_TC_TRAININGCAMP", 'L'),
        (KeyAction.HideFriends, "UIIT_STT_BLIND_ALLY", None),
        (KeyAction.HideEnemies, "UIIT_STT_BLIND_ENEMY", None),
    ];

    /// <summary>Codes that are never bound: what moves, leaves and chats, the digits of the quick slots, the numeric pad and the function keys.</summary>
    public static IReadOnlySet<uint> ReservedKeys { get; } = new HashSet<uint>(
        [12, 19, 21, 23, 24, 25, 27, .. Codes(37, 40), 44, .. Codes(48, 57), .. Codes(95, 123), 144, 145, 229]);

    /// <summary>What each key of <see cref="Keys"/> does.</summary>
    public static IReadOnlyList<string> KeyLabels { get; } = [.. actions.Select(static action => action.Label)];

    /// <summary>What is printed on a key.</summary>
    /// <param name="key">Its code on the desktop; 0 for none.</param>
    public static string KeyName(uint key) => key switch
    {
        0 => " ",
        8 or 37 => "←",
        9 => "Tab",
        13 => "Enter",
        16 => "Shift",
        17 => "Ctrl",
        18 => "Alt",
        20 => "C/L",
        32 => "Space",
        33 => "PgUp",
        34 => "PgDn",
        35 => "End",
        36 => "Home",
        38 => "↑",
        39 => "→",
        40 => "↓",
        45 => "Ins",
        46 => "Del",
        >= 112 and <= 123 => $"F{key - 111}",
        >= 186 and <= 192 => ";=,-./`"[(int)key - 186].ToString(),
        >= 219 and <= 222 => "[\\]'"[(int)key - 219].ToString(),
        _ => ((char)(byte)key).ToString(),
    };

    /// <summary>Gives an action its key. What the key did before has none then.</summary>
    public void Bind(int action, uint key)
    {
        for (var other = 0; other < Keys.Length; other++)
            if (Keys[other] == key)
                Keys[other] = None;
        Keys[action] = key;
    }

    public void ResetKeys()
    {
        for (var i = 0; i < Keys.Length; i++)
            Keys[i] = actions[i].Key;
        WheelMode = 0;
    }

    static IEnumerable<uint> Codes(int first, int last) => Enumerable.Range(first, last - first + 1).Select(static code => (uint)code);
}

/// <summary>What a key can be bound to, in the order of the options' file.</summary>
public enum KeyAction
{
    Character, Bag, Skills, Actions, Party, Quests, Community, WorldMap,
    Rage, Help, ShowDrops, RightButton, SitOrStand, PickUp, PetWindow, RidePet,
    DismissPet, PetFollows, PetAttacks, PetMode, Reply, AutoPotion, NextPet, PartyMatching,
    Alchemy, EnemyPlayer, RecentTarget, AssistTarget, FaceTarget, HideObjects, Academy, HideFriends,
    HideEnemies,
}
