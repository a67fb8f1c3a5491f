namespace ZyrMobile.Data;

/// <summary>Names of items on the ground, and who dropped them.</summary>
public static class DropVisuals
{
    public const uint BlueNameColor = 0xFF72BFFF;

    // Where a drop comes from: a monster that still has to fall, or one that does not.
    const byte FromMonster = 5, FromOther = 6;

    public static string GroundName(TypeId type, string? name, uint amount, string? owner, string? goldWord) => name ?? "";

    public static bool BlueName(byte rarity) => rarity == 1;
    public static bool NameAlwaysShown(ItemInfo? item) => item is { Sealed: true };

    /// <param name="read">The id that the spawn carries.</param>
    public static uint DropperOf(byte source, uint read) => source == FromMonster ? read : 0;
    public static bool SourceHasDropper(byte source) => source is FromMonster or FromOther;
}
