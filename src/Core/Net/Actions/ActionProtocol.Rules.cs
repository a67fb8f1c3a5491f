using KestravaSecurityApi;

namespace ZyrMobile.Net;

// Whether an action may run.
static partial class ActionProtocol
{
    /// <returns>Null for who may neither sit down nor stand up.</returns>
    public static Packet? SitStandRequest(bool castingWithMotion, bool myStallBooth) =>
        castingWithMotion || myStallBooth ? null : State(StateSitStand);

    public static AutoSelectStep AutoSelectFor(uint found, bool selectPending, uint npcWindowShows) =>
        found == 0 || selectPending ? AutoSelectStep.Nothing
        : found == npcWindowShows ? AutoSelectStep.AlreadySelected
        : AutoSelectStep.Select;

    public static bool OnQuickSlot(uint actionId) => actionId is not (0 or AutoSelect);
}

public enum AutoSelectStep : byte { Nothing, AlreadySelected, Select }
