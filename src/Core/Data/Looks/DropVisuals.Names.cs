using System.Globalization;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

// The names of things on the ground: how they read, and when they show.
public static partial class DropVisuals
{
    public const uint BlueNameColor = 0xFF72BFFF;

    /// <summary>Units.</summary>
    public const float NameHeight = 5, ViewDroppedDistance = 300;

    public const string GoldKey = "UIIT_STT_GOLD";

    /// <param name="owner">Who alone may take it.</param>
    public static string GroundName(TypeId type, string? name, uint amount, string? owner, string? goldWord) =>
        IsGoldAmount(type) ? string.Create(CultureInfo.InvariantCulture, $"{amount} {goldWord ?? "Gold"}")
        : string.IsNullOrEmpty(owner) ? name ?? ""
        : $"{name}({(IsTradeGoods(type) ? JobSuitRules.Mark : "")}{owner})";

    public static bool BlueName(byte rarity) => rarity == 1;

    public static uint NameColor(byte rarity) => BlueName(rarity) ? BlueNameColor : NameplateRules.White;

    public static bool NameAlwaysShown(ItemInfo? item) => item is { Sealed: true };

    /// <param name="dropperHides">Who dropped it still stands there.</param>
    public static bool NameShown(bool dropperHides, bool hovered, bool viewKeyHeld, float distance, bool always) =>
        !dropperHides && (hovered || always || viewKeyHeld && distance < ViewDroppedDistance);
}
