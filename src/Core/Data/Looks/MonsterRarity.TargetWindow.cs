namespace ZyrMobile.Data;

// A rarity's icon and word in the target window.
public static partial class MonsterRarity
{
    public const string PartyTextKey = "UIIT_STT_PARTYMOB_TARGET";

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
