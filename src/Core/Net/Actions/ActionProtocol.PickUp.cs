namespace ZyrMobile.Net;

// What the player may pick up, and what a key picks up for him: the nearest thing.
static partial class ActionProtocol
{
    /// <summary>How near it must lie for the key, in units.</summary>
    public const float PickupRange = 50;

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

    /// <summary>Its index, or -1 when none is near enough. Of equal ones the first wins.</summary>
    public static int NearestItem(IReadOnlyList<GroundItem> items, float x, float y, float z)
    {
        var (best, nearest) = (-1, (double)PickupRange * PickupRange);
        for (var i = 0; i < Math.Min(items.Count, MaxCandidates); i++)
        {
            var item = items[i];
            var distance = DistanceSquared(item.X - (double)x, item.Y - (double)y, item.Z - (double)z);
            if (item.Uid != 0 && distance < nearest)
                (best, nearest) = (i, distance);
        }
        return best;
    }
}

/// <summary>May the player take a drop? <see cref="Silent"/> is no, without a message.</summary>
public enum PickupVerdict : byte { Pick, NotMine, Silent }

/// <summary>A drop that the player might pick up.</summary>
/// <param name="OwnerJid">Account that may take it, 0 for everybody.</param>
public readonly record struct GroundItem(uint Uid, float X, float Y, float Z, uint OwnerJid);
