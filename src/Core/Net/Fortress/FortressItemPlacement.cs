/*
 * Checks and sends the use of fortress items that need a spot on the ground. Of sorts the item
 * into a kind, StartCheck decides from the player's facts whether he may begin, and Place judges
 * the spot he points at. UseRequest then writes the packet and checks nothing itself, so the
 * caller has to run the checks before it. No state is kept between these steps.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Guards, tablets and flags, which are put on a point of the ground.</summary>
public static class FortressItemPlacement
{
    public enum Kind { None, Guard, Tablet, Flag }
    /// <summary>
    /// Nothing ends the attempt silently, Refused comes with a code to tell the player, and Box
    /// lets it go on, even for a flag, for which BoxOf gives no question.
    /// </summary>
    public enum StartResult { Nothing, Refused, Box }
    public enum PlaceResult { NoGround, TooClose, TooFar, InReach }

    public const int GuardBox = 37, TabletBox = 38;

    // The question, in desktop pixels.
    public const int Width = 308, Height = 148, FromCentreX = -154, FromCentreY = -74, TextX = 5, TextY = 60, TextWidth = 300, TextHeight = 12;

    /// <summary>Frames of the mark on the ground.</summary>
    public const int FrameInReach = 1, FrameTooFar = 3;

    /// <summary>
    /// Compared with a squared distance, so it stands for half a unit.
    /// </summary>
    const float Closest = 0.25f;
    /// <summary>
    /// Taken off the range before squaring: a range of 50 allows 45, so a squared distance of 2025
    /// is in reach and 2026 too far.
    /// </summary>
    const int Margin = 5;

    public static readonly BoxButton[] Buttons =
    [
        new(200, 72, 99, 76, 24, YesNoText.YesKey, YesNoText.Yes, null, 1),
        new(201, 152, 99, 76, 24, YesNoText.NoKey, YesNoText.No, null, 0),
    ];

    public static Kind Of(TypeId type) => !type.IsEtc || type.T3 != 3 ? Kind.None : type.T4 switch { 7 => Kind.Guard, 6 => Kind.Tablet, 9 => Kind.Flag, _ => Kind.None };

    /// <summary>The question that comes with it, 0 for none.</summary>
    public static int BoxOf(Kind kind) => kind switch { Kind.Guard => GuardBox, Kind.Tablet => TabletBox, _ => 0 };

    /// <summary>
    /// A flag would get the summoning text here, so ask BoxOf first whether there is a question at
    /// all.
    /// </summary>
    public static (string Key, string Fallback) Question(Kind kind) => kind == Kind.Guard
        ? ("UIIT_MSG_FORT_GUARD_SET_WINDOW", "Do you want to assign the guard at this position?")
        : ("UIIT_MSG_FORT_SUMMONMON_SET_WINDOW", "Do you want to summon the monster to this position?");

    /// <param name="posts">The posts that may use the item.</param>
    public static StartResult StartCheck(Kind kind, in FortressFacts facts, bool isCooling, int posts, out ushort code)
    {
        code = 0;
        if (kind == Kind.None || !facts.HasGuild)
            return StartResult.Nothing;
        // The first reason that applies wins. Guards need peace and a fortress held by the
        // player's guild; tablets and flags need a running war. Authority comes last: post 4
        // passes with posts 6, as they share a bit, but not with posts 3.
        if (facts.FortressHere == 0)
            code = FortressFacts.NotInFortress;
        else if (isCooling)
            return StartResult.Nothing;
        else if (kind == Kind.Guard && facts.WarHere)
            code = FortressFacts.WarRunning;
        else if (kind == Kind.Guard && !facts.HoldsFortress)
            code = FortressFacts.NotOccupier;
        else if (kind != Kind.Guard && !facts.WarHere)
            code = FortressFacts.WarNotRunning;
        else if (!facts.HasAuthority(posts))
            code = FortressFacts.NoAuthority;
        return code == 0 ? StartResult.Box : StartResult.Refused;
    }

    /// <param name="picked">Whether there is ground to stand on.</param>
    public static PlaceResult Place(bool picked, float squaredDistance, int range) =>
        !picked || float.IsNaN(squaredDistance) ? PlaceResult.NoGround
        : squaredDistance <= Closest ? PlaceResult.TooClose
        : squaredDistance > (range - Margin) * (range - Margin) ? PlaceResult.TooFar
        : PlaceResult.InReach;

    public static Packet UseRequest(byte slot, TypeId type, uint fortress, Position place)
    {
        // Use writes the start of the packet; the 18 bytes after it, fortress 4, region 2 and
        // three coordinates of 4, must keep this order.
        var request = InventoryProtocol.Use(slot, type);
        request.WriteUInt32(fortress);
        request.WriteUInt16(place.Region);
        request.WriteSingle(place.X);
        request.WriteSingle(place.Y);
        request.WriteSingle(place.Z);
        return request;
    }
}
