using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the job suit that somebody wears means.</summary>
public static partial class JobSuitRules
{
    public const byte Trader = 1, Thief = 2, Hunter = 3, None = 4;

    public static bool IsSuit(TypeId type) => type is { IsEquipment: true, T3: 7 };

    /// <param name="type">Of the item in the suit's slot, null for none.</param>
    public static byte FromSuit(TypeId? type) =>
        type is { T4: Trader or Thief or Hunter } suit && IsSuit(suit) ? (byte)suit.T4 : None;

    public static bool InJob(byte state) => state != None;
}
