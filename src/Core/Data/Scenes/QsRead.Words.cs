namespace ZyrMobile.Data;

// Words that stand for numbers.
public static partial class QsRead
{
    // A longer word counts as the first that it begins with.
    static readonly (string Word, int Option)[] Options =
    [
        ("*SCR_OBJ_NOIDLE", QsObjectOptionSet.NoIdle), ("*SCR_OBJ_NODRAWNA", QsObjectOptionSet.NoDrawName), ("*SCR_OBJ_WALKSPE", QsObjectOptionSet.WalkSpeed),
        ("*SCR_OBJ_RUNSPE", QsObjectOptionSet.RunSpeed), ("*SCR_OBJ_NODRAW", QsObjectOptionSet.NoDraw), ("*SCR_OBJ_DRAW", QsObjectOptionSet.Draw),
        ("*SCR_OBJ_NOFRUSTUM", QsObjectOptionSet.NoFrustum), ("*SCR_OBJ_FRUSTUM", QsObjectOptionSet.Frustum),
    ];

    static readonly string[] bones = ["Bip01", "cloak01", "cloak02", "cloak03", "cloak04"];

    // Motions that only scenes name; all others are those of skills.
    static readonly Dictionary<string, int> sceneMotions = new() { ["ANI_POSE"] = 60, ["ANI_STAND1"] = 0, ["ANI_STAND2"] = 122, ["ANI_STAND3"] = 61, ["ANI_STAND4"] = 81 };

    /// <summary>People whom scripts name by number.</summary>
    public static IReadOnlyList<string> CharacterCodes { get; } =
    [
        .. "ADVENTURER BOGY FIGHTER MERCHANT MONK MONKEY NECROMANCER NOBLEBOY PERFORMER PRIEST SCHOLAR TATTOO WARRIOR".Split(' ').Select(static name => "CHAR_CH_MAN_" + name),
        .. "ADVENTURER ASSASSIN BOGY FIGHTER FOX KANGSI KISAENG MERCHANT NECROMENCERB NECROMENCERW NOBLEGIRL SCHOLAR WARRIOR".Split(' ').Select(static name => "CHAR_CH_WOMAN_" + name),
        .. "ADVENTURER ANGEL BARBARIAN DEVIL EXORCIST GLADIATOR KNIGHT MERCHANT NECROMENCER NOBLE PRIEST WARRIOR WEREWOLF".Split(' ').Select(static name => "CHAR_EU_MAN_" + name),
        .. "ADVENTURER AMAZONESS ANGEL CRUSADER DEVIL GLADIATOR KNIGHT MERCHANT NOBLE ORACLE SUCCUBUS SUMMONER WITCH".Split(' ').Select(static name => "CHAR_EU_WOMAN_" + name),
    ];

    public static byte Horizontal(string? word) => word switch { "POS_CENTER" => 1, "POS_RIGHT" => 2, _ => 0 };
    public static byte Vertical(string? word) => word switch { "POS_CENTER" => 1, "POS_BOTTOM" => 2, _ => 0 };

    public static int Option(string? word) =>
        Array.Find(Options, option => word?.StartsWith(option.Word, StringComparison.Ordinal) == true).Option;

    /// <returns>−1 for a name that no motion has. Letter case counts.</returns>
    public static int AnimationType(string name) =>
        sceneMotions.TryGetValue(name, out var scene) ? scene
        : name.StartsWith("ANI_", StringComparison.Ordinal) && !name.Any(char.IsAsciiLetterLower) && SkillAnimations.TryType(name, out var type) ? (int)type
        : -1;

    /// <summary>The first quoted text of the line, if there is one; paths and texts have their blanks there.</summary>
    public static string QuotedOr(QuestScriptCommand command, string token)
    {
        var open = command.Text.IndexOf('"');
        var close = open > 0 ? command.Text.IndexOf('"', open + 1) : -1;
        return close > 0 ? command.Text[(open + 1)..close] : token;
    }

    /// <summary>The quoted name of a bone that a line holds; empty for none.</summary>
    public static string Bone(string text)
    {
        foreach (var bone in bones)
            if (text.IndexOf(bone, StringComparison.Ordinal) is >= 0 and var at)
                return at > 0 && text.IndexOf('"', at) is >= 0 and var end ? text[at..end] : "";
        return "";
    }
}
