/*
 * Decides what using a shock bomb or a repair kit on the current target leads to, and writes the
 * request when it is allowed. Check answers with a Result that says how a failure is to be shown,
 * and with a code for the two refusals; the other results leave the code at 0.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Shock bombs and repair kits, which are used on the target.</summary>
public static class FortressTargetItems
{
    public enum Kind { None, ShockBomb, RepairKit }

    public enum Result
    {
        Nothing,
        /// <summary>As if the server had refused the use.</summary>
        UseRefused,
        /// <summary>As if it had refused a skill.</summary>
        SkillRefused,
        RideLine,
        Use,
    }

    public const ushort NoTarget = 0x3011;
    public const string RideKey = "UIIT_MSG_SKILL_USE_FAIL_CANT_USEITEM_IN_RIDESTATE", RideFallback = "Cannot use the item while riding.";

    public static Kind Of(TypeId type) => !type.IsEtc ? Kind.None : (type.T3, type.T4) switch { (6, 2) => Kind.ShockBomb, (1, 10) => Kind.RepairKit, _ => Kind.None };

    /// <param name="target">0 for nobody.</param>
    public static Result Check(Kind kind, in FortressFacts facts, bool isCooling, bool rides, uint target, out ushort code)
    {
        code = 0;
        if (kind == Kind.None || !facts.HasGuild)
            return Result.Nothing;
        if (facts.FortressHere == 0)
        {
            code = FortressFacts.NotInFortress;
            return Result.UseRefused;
        }
        if (isCooling)
            return Result.Nothing;
        // Riding bars only the bomb; a repair kit goes on to the checks below.
        if (kind == Kind.ShockBomb && rides)
            return Result.RideLine;
        if (facts.WarHere && target != 0)
            return Result.Use;
        // Here the war, the target or both are lacking, and a missing war comes first: without
        // either the code is WarNotRunning, while NoTarget needs a running war.
        code = facts.WarHere ? NoTarget : FortressFacts.WarNotRunning;
        return facts.WarHere ? Result.SkillRefused : Result.UseRefused;
    }

    public static Packet UseRequest(byte slot, TypeId type, uint target)
    {
        var request = InventoryProtocol.Use(slot, type);
        request.WriteUInt32(target);
        return request;
    }
}
