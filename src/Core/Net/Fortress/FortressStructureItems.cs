/*
 * Decides whether a battle camp or barricade may be set up and writes the request for it. An
 * item's code name gives its kind, which StartCheck weighs against the state of the war and the
 * guild. Only FindSpots leads on to a spot, which must be in reach before its id goes into the
 * request.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Battle camps and barricades, which are built on fixed spots.</summary>
public static class FortressStructureItems
{
    public enum Kind { None, BattleCamp, Barricade }
    public enum StartResult { Nothing, Refused, FindSpots }

    public const int CastMs = 5000;
    public const string InterruptKey = "UIIT_STT_FORT_ITEMUSE_INTERRUPT", InterruptFallback = "Use of the items is suspended.";

    /// <summary>The spots' models let the land behind them through.</summary>
    public const float GhostAlpha = 120 / 255f;

    const int Margin = 5;

    public static Kind Of(RefObject? item) => item is not { Type: { IsEtc: true, T3: 3, T4: 8 } } ? Kind.None : item.CodeName switch
    {
        "ITEM_FORT_MANUAL_BATTLECAMP" => Kind.BattleCamp,
        "ITEM_FORT_MANUAL_BARRICADE" => Kind.Barricade,
        _ => Kind.None,
    };

    /// <param name="posts">The posts that may use the item.</param>
    public static StartResult StartCheck(Kind kind, in FortressFacts facts, bool isCooling, int posts, out ushort code)
    {
        // Stays 0 unless a check refuses, and the last line tells refusal from success by that
        // alone, so each refusal needs a code other than 0. The first check that applies wins:
        // outside a fortress even a cooling item is refused aloud, inside it does nothing.
        code = 0;
        if (!facts.HasGuild)
            return StartResult.Nothing;
        if (facts.FortressHere == 0)
            code = FortressFacts.NotInFortress;
        else if (isCooling)
            return StartResult.Nothing;
        else if (!facts.WarHere)
            code = FortressFacts.WarNotRunning;
        else if (kind == Kind.Barricade && !facts.HoldsFortress)
            code = FortressFacts.OnlyDefender;
        else if (kind == Kind.BattleCamp && facts.MyGuildDefends)
            code = FortressFacts.OnlyAttacker;
        else if (kind == Kind.None)
            return StartResult.Nothing;
        else if (!facts.HasAuthority(posts))
            code = FortressFacts.NoAuthority;
        return code == 0 ? StartResult.FindSpots : StartResult.Refused;
    }

    /// <summary>
    /// Compares squares, which spares a root: a range of 30 reaches 25, so 625 passes and 626
    /// doesn't.
    /// </summary>
    public static bool InReach(float squaredDistance, int range) => float.IsFinite(squaredDistance) && squaredDistance <= Math.Pow(range - Margin, 2);

    public static Packet UseRequest(byte slot, TypeId type, uint fortress, uint spot)
    {
        var request = InventoryProtocol.Use(slot, type);
        request.WriteUInt32(fortress);
        request.WriteUInt32(spot);
        return request;
    }
}
