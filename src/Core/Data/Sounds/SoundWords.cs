namespace ZyrMobile.Data;

/// <summary>Words that the keys of sounds are made of.</summary>
public static class SoundWords
{
    public const string Player = "PLAYER", Ui = "UI", Item = "ITEM", None = "-", Field = "FIELD", Critical = "CRITYCAL", Normal = "NORMAL",
        Punch = "PUNCH", Vuve = "VUVE", LevelUpRace = "CHINESS", Activate = "snd_activate";

    /// <summary>A damaged table may lead a skill back to itself.</summary>
    public const int MaxSkillChain = 64;

    static readonly string[] Materials =
        ["DIRT", "SAND", "ASHFIELD", "STONE", "METAL", "WOOD", "MUD", "WATER", "DEEPWATER", "SNOW", "GRASS", "LONGGRASS", "FOREST", "CLOUD"];

    public static int MaterialCount => Materials.Length;

    /// <summary>The ground's word; null for none.</summary>
    public static string? Material(int index) => (uint)index < Materials.Length ? Materials[index] : null;

    /// <summary>The word of the skill that this one derives from.</summary>
    /// <param name="second">Its group in place of its own word.</param>
    public static string SkillWord(Func<uint, SkillInfo?>? lookup, uint skillId, bool second)
    {
        if (skillId == 0 || lookup == null)
            return None;
        for (var i = 0; i < MaxSkillChain && (int)skillId >= 0 && lookup(skillId) is { } skill; i++)
        {
            if (skill.Original == 0)
                return (second ? skill.GroupCode : skill.CodeName) ?? "";
            skillId = skill.Original;
        }
        return None;
    }

    /// <summary>What an item sounds like when it is moved; empty for silence.</summary>
    public static string ItemKind(TypeId type) => (type.IsItem, type.T2, type.T3, type.T4) switch
    {
        (false, _, _, _) => "",
        (_, 1, 4, 1 or 2) => "SHIELD",
        (_, 1, 1 or 9, var part) => part switch { 1 => "CAP", 2 or 4 or 5 => "GLOVES", 3 => "ROBE", 6 => "SHOES", _ => "" },
        (_, 1, 2 or 3 or 10 or 11, var part) => part switch
        {
            1 => "HELM", 2 => "PAULDRONS", 3 => "BREASTPLATE", 4 => "CUISSE", 5 => "GAUNTLET", 6 => "GREAVE", _ => "",
        },
        (_, 1, 5 or 12, var part) => part switch { 1 => "EARRING", 2 => "NECKLACE", 3 => "RING", _ => "" },
        (_, 1, 6, var weapon) => weapon switch
        {
            2 or 7 => "SWORD", 3 => "BLADE", 4 => "SPEAR", 5 => "TBLADE", 6 => "BOW", 8 => "TSWORD", 9 => "DUELAXE", 10 or 15 => "WAND",
            11 => "STAFF", 12 => "CROSSBOW", 13 => "DAGGER", 14 => "HARP", 16 => "HAMMER", _ => "",
        },
        (_, 1, 7, var suit) => suit switch { 1 => "TRADER", 2 => "THIEF", 3 => "HUNTER", _ => "" },
        (_, 3, 1, >= 1 and <= 3) => "POTION",
        (_, 3, 4, 1 or 2) => "QUIVER",
        (_, 3, 3, _) => "SCROLL",
        (_, 3, 5, not 1) => "GOLD",
        _ => "",
    };

    /// <summary>The end of a key for an item that falls to the ground.</summary>
    public static string DropTail(TypeId type, int rarity) => (type.IsEtc, type.T3, type.T4) switch
    {
        (true, 5, not 1) => "GOLD:-:-",
        (true, 11, 1 or 2) or (true, 10, 1 or 4) => "ELIXIR:-:-",
        _ => rarity is 2 or 6 ? "RARE:-:-" : "-:-:-",
    };
}
