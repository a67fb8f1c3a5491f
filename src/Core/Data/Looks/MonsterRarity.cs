namespace ZyrMobile.Data;

/// <summary>What a monster's rarity byte says: its kind in the low half, a party monster in the high one.</summary>
public static partial class MonsterRarity
{
    public const byte Normal = 0, Champion = 1, Unique = 3, Giant = 4, Titan = 5, Elite = 6, Strong = 7, Unique2 = 8;

    public static byte Kind(byte rarity) => (byte)(rarity & 0xF);
    public static bool IsPartyMonster(byte rarity) => rarity >> 4 == 1;

    public static float ModelScale(byte rarity) => Kind(rarity) switch { Champion => 1.5f, Giant => 3, Elite => 1.7f, _ => 1 };
}
