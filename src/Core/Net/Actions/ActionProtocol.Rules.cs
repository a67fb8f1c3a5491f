using KestravaSecurityApi;

namespace ZyrMobile.Net;

// Whether an action may run.
static partial class ActionProtocol
{
    /// <summary>The owner of what nobody may take.</summary>
    public const uint OwnerLocked = 0xFFFFFFFF;

    /// <summary>For the pick-up key, which asks the party whose the drop is.</summary>
    public static PickupVerdict Pickup(uint ownerJid, uint myJid, bool inParty, Func<uint, bool>? partyHasJid, bool pickingUp) =>
        pickingUp ? PickupVerdict.Silent : ClickPickup(ownerJid, myJid, inParty && partyHasJid?.Invoke(ownerJid) == true);

    /// <summary>For a tap, which leaves a party's drops to the server.</summary>
    public static PickupVerdict ClickPickup(uint ownerJid, uint myJid, bool inParty) =>
        ownerJid == OwnerLocked ? PickupVerdict.Silent
        : ownerJid == 0 || ownerJid == myJid || inParty ? PickupVerdict.Pick
        : PickupVerdict.NotMine;

    /// <returns>Null for who may neither sit down nor stand up.</returns>
    public static Packet? SitStandRequest(bool castingWithMotion, bool myStallBooth) =>
        castingWithMotion || myStallBooth ? null : State(StateSitStand);

    public static AutoSelectStep AutoSelectFor(uint found, bool selectPending, uint npcWindowShows) =>
        found == 0 || selectPending ? AutoSelectStep.Nothing
        : found == npcWindowShows ? AutoSelectStep.AlreadySelected
        : AutoSelectStep.Select;

    public static bool OnQuickSlot(uint actionId) => actionId is not (0 or AutoSelect);
}

/// <summary>May the player take a drop? <see cref="Silent"/> is no, without a message.</summary>
public enum PickupVerdict : byte { Pick, NotMine, Silent }

public enum AutoSelectStep : byte { Nothing, AlreadySelected, Select }
