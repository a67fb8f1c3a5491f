namespace ZyrMobile.Data;

/// <summary>Words that the keys of sounds are made of.</summary>
public static partial class SoundWords
{
    public const string Player = "PLAYER", Ui = "UI", Item = "ITEM", None = "-", Field = "FIELD", Critical = "CRITYCAL", Normal = "NORMAL",
        Punch = "PUNCH", Vuve = "VUVE", LevelUpRace = "CHINESS", Activate = "snd_activate";

    static readonly string[] Materials =
        ["DIRT", "SAND", "ASHFIELD", "STONE", "METAL", "WOOD", "MUD", "WATER", "DEEPWATER", "SNOW", "GRASS", "LONGGRASS", "FOREST", "CLOUD"];

    public static int MaterialCount => Materials.Length;

    /// <summary>The ground's word; null for none.</summary>
    public static string? Material(int index) => (uint)index < Materials.Length ? Materials[index] : null;

    /// <param name="second">The skill's group in place of its own word.</param>
    public static string SkillWord(Func<uint, SkillInfo?> lookup, uint skillId, bool second) => None;

    /// <summary>What an item sounds like when it is moved.</summary>
    public static string ItemKind(TypeId type) => None;

    /// <summary>The end of a key for an item that falls to the ground.</summary>
    public static string DropTail(TypeId type, int rarity) => "";
}
