namespace ZyrMobile.Data;

/// <summary>What a monster's rarity byte says: its kind in the low half, a party monster in the high one.</summary>
public static class MonsterRarity
{
    public const byte Normal = 0, Champion = 1, Unique = 3, Giant = 4, Titan = 5, Elite = 6, Strong = 7, Unique2 = 8;
    public const string PartyTextKey = "UIIT_STT_PARTYMOB_TARGET";

    public static byte Kind(byte rarity) => (byte)(rarity & 0xF);
    public static bool IsPartyMonster(byte rarity) => rarity >> 4 == 1;

    public static float ModelScale(byte rarity) => Kind(rarity) switch { Champion => 1.5f, Giant => 3, Elite => 1.7f, _ => 1 };

    public static string TargetIcon(byte rarity) => @"interface\targetwindow\tw_icon_" + Kind(rarity) switch
    {
        Champion => "champion",
        Unique or Unique2 => "unique",
        Giant => "giant",
        Titan => "titan",
        Elite => "elite",
        _ => "normal",
    } + ".ddj";

    public static string TargetTextKey(byte rarity) => Kind(rarity) switch
    {
        Champion => "UIIT_STT_MOB_CHAMPION",
        Unique or Unique2 => "UIIT_STT_MOB_UNIQUE",
        Giant => "UIIT_STT_MOB_GIANT",
        Titan => "UIIT_STT_MOB_TITAN",
        Elite => "UIIT_STT_MOB_ELITE",
        Strong => "UIIT_STT_MOB_STRONG",
        _ => "UIIT_CTL_WARENETWORK_DETAIL_NORMAL",
    };
}
