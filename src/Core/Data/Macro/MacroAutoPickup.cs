namespace ZyrMobile.Data;

/// <summary>Something that lies on the ground. Distances are in metres.</summary>
/// <param name="Mine">The player may take it now.</param>
/// <param name="Claimed">A pet of his is after it.</param>
public readonly record struct MacroPickupItem(uint Uid, float FromMe, float FromCentre, bool Mine, bool Gold, bool Claimed);

public enum MacroPickupStep : byte
{
    Idle,
    /// <summary>Something is being picked up, or loot may still fall.</summary>
    Busy,
    /// <summary>The server was just asked.</summary>
    Sent,
}

/// <summary>What picking up sees of the world.</summary>
public interface IMacroPickupWorld
{
    bool OnGround(uint uid);

    /// <summary>When the server last refused an action or a walk.</summary>
    float RefusedAt { get; }

    /// <summary>The player is bending down.</summary>
    bool PickingUp { get; }

    /// <summary>He can't act now.</summary>
    bool Guarded { get; }
    bool BagFull { get; }

    /// <summary>Adds what lies in sight.</summary>
    void Items(List<MacroPickupItem> into);

    /// <summary>No straight way leads there.</summary>
    bool Blocked(uint uid);
    bool Send(uint uid);
    void Line(string text);
}

/// <summary>Picks up what monsters drop.</summary>
public sealed class MacroAutoPickup
{
    /// <summary>How far the player goes for it, and how far out of the hunting range.</summary>
    public const float ReachMetres = 30, CentreMarginMetres = 3;

    /// <summary>Between two looks at the ground while it is empty.</summary>
    public const float ScanEvery = 0.3f;

    /// <summary>How long to wait for a player who can't act.</summary>
    public const float GuardWait = 2;

    /// <summary>How long one item may take, and how long it is then left alone.</summary>
    public const float ItemWait = 5, SkipSeconds = 30;
    public const float MessageEvery = 5;

    /// <summary>Loot falls within this time of a death.</summary>
    public const float LootWindow = 1;
    public const int MaxSkipped = 64;
    public const string FullLine = "The inventory is full, only gold is picked up";

    const float Never = float.NegativeInfinity, Unset = -1;

    readonly MacroTimes<uint> skipped = new(MaxSkipped);
    readonly List<MacroPickupItem> items = new(MaxSkipped);
    uint picked;
    float sentAt, emptyAt = Never, guardedSince = Unset, pickingSince = Unset, saidAt = Never, lootUntil = Never;
    bool fullSaid;

    public static string CannotPickLine { get; } = $"An item cannot be picked up, it is left for {SkipSeconds} seconds";

    /// <summary>The server was asked for an item that still lies there.</summary>
    public bool Picking => picked != 0;

    /// <summary>A monster has died: its loot is worth waiting for.</summary>
    public void Killed(float now) => lootUntil = now + LootWindow;

    public MacroPickupStep Nothing(float now) => now < lootUntil ? MacroPickupStep.Busy : MacroPickupStep.Idle;

    public bool Skipped(uint uid, float now) => skipped.Ahead(uid, now);
    public void Skip(uint uid, float now) => skipped.Set(uid, now + SkipSeconds);
    public void Reset() => (picked, lootUntil, guardedSince, pickingSince) = (0, Never, Unset, Unset);

    /// <param name="mayStart">Nobody is being fought.</param>
    public MacroPickupStep Update(IMacroPickupWorld? world, bool mayStart, float rangeMetres, float now)
    {
        if (world == null)
            return MacroPickupStep.Idle;
        if (Picking && StillPicking(world, now))
            return MacroPickupStep.Busy;
        if (!mayStart)
        {
            (guardedSince, pickingSince) = (Unset, Unset);
            return MacroPickupStep.Idle;
        }
        if (world.PickingUp)
            return Waits(ref pickingSince, now) ? MacroPickupStep.Busy : Nothing(now);
        pickingSince = Unset;
        if (now - emptyAt < ScanEvery)
            return Nothing(now);
        var next = Find(world, rangeMetres, now);
        if (next == 0)
        {
            (emptyAt, guardedSince) = (now, Unset);
            return Nothing(now);
        }
        if (world.Guarded)
            return Waits(ref guardedSince, now) ? MacroPickupStep.Busy : MacroPickupStep.Idle;
        guardedSince = Unset;
        if (!world.Send(next))
            return MacroPickupStep.Idle;
        (picked, sentAt) = (next, now);
        return MacroPickupStep.Sent;
    }

    /// <summary>The next one to pick up, or 0.</summary>
    public uint Find(IMacroPickupWorld world, float rangeMetres, float now)
    {
        items.Clear();
        world.Items(items);
        var (full, left) = (world.BagFull, false);
        for (var i = items.Count - 1; i >= 0; i--)
        {
            var item = items[i];
            var wanted = item is { Uid: not 0, Claimed: false, Mine: true, FromMe: <= ReachMetres }
                && item.FromCentre <= rangeMetres + CentreMarginMetres && !Skipped(item.Uid, now);
            if (wanted && (item.Gold || !full))
                continue;
            left |= wanted;
            items[i] = items[^1];
            items.RemoveAt(items.Count - 1);
        }
        if (left && !fullSaid)
            world.Line(FullLine);
        fullSaid = full && (fullSaid || left);
        while (items.Count > 0)
        {
            var nearest = 0;
            for (var i = 1; i < items.Count; i++)
                if (items[i].FromMe < items[nearest].FromMe)
                    nearest = i;
            var uid = items[nearest].Uid;
            if (!world.Blocked(uid))
                return uid;
            Skip(uid, now);
            items[nearest] = items[^1];
            items.RemoveAt(items.Count - 1);
        }
        return 0;
    }

    /// <summary>False once the item is gone, or will never be.</summary>
    bool StillPicking(IMacroPickupWorld world, float now)
    {
        var lies = world.OnGround(picked);
        if (lies && world.RefusedAt < sentAt && now - sentAt < ItemWait)
            return true;
        if (lies)
        {
            Skip(picked, now);
            if (now - saidAt >= MessageEvery)
            {
                world.Line(CannotPickLine);
                saidAt = now;
            }
        }
        picked = 0;
        return false;
    }

    /// <summary>Whether something that began lately is worth waiting for.</summary>
    static bool Waits(ref float since, float now)
    {
        if (since < 0)
            since = now;
        return now - since < GuardWait;
    }
}
