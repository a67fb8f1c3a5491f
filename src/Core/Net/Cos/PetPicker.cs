using System.Numerics;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What a gathering pet may fetch, as its settings say.</summary>
[Flags]
public enum PetPickup : byte
{
    None, Gold = 1, Equipment = 2, Others = 4,

    /// <summary>Also what belongs to nobody.</summary>
    Ownerless = 0x40,
    On = 0x80,
}

/// <summary>Decides which drop each gathering pet goes for: one at a time, and none that another has gone for.</summary>
public sealed class PetPicker
{
    public const int MostDrops = 512;

    /// <summary>The pet can't just now: it may soon try again.</summary>
    public const ushort NotYet = 0x189C;

    const float Reach = 500, FilteredReach = 1000, Step = 1;
    const double Patience = 3, RecallSeconds = 5, WaitSeconds = 1, SkipSeconds = 30, ShortSkipSeconds = 5;

    /// <summary>By their ids.</summary>
    readonly List<Drop> drops = new(64);

    readonly Dictionary<uint, Errand> errands = [];

    /// <summary>Seconds.</summary>
    public double Now { get; set; }
    public int Count => drops.Count;

    /// <summary>Keeps a drop in mind, or learns something new about it.</summary>
    /// <param name="ownerJid">Account that may take it, 0 for nobody's.</param>
    /// <returns>False for what pets don't fetch.</returns>
    public bool Add(uint uid, TypeId type, uint ownerJid, Vector3 place, uint myJid, bool partyShares, Func<uint, bool> isPartyMember, uint refId)
    {
        if (uid == 0 || type.Bionic || type is { IsEtc: true, T3: 8 } || ownerJid != 0 && ownerJid != myJid && !(partyShares && isPartyMember(ownerJid)))
            return false;
        var at = InsertAt(uid);
        if (at == drops.Count || drops[at].Uid != uid)
        {
            if (drops.Count >= MostDrops)
                return false;
            drops.Insert(at, new(uid) { Gold = type is { IsEtc: true, T3: 5, T4: not 1 }, Equipment = type.IsEquipment });
        }
        var drop = drops[at];
        (drop.X, drop.Y, drop.Z) = (place.X, place.Y, place.Z);
        drop.Mine |= ownerJid != 0;
        if (refId != 0)
            drop.RefId = refId;
        return true;
    }

    public Drop? Find(uint uid) => InsertAt(uid) is var at && at < drops.Count && drops[at].Uid == uid ? drops[at] : null;

    /// <param name="bits">1: no longer the player's; 2: no pet goes for it.</param>
    public bool Unmark(uint uid, int bits)
    {
        if (Find(uid) is not { } drop)
            return false;
        drop.Mine &= (bits & 1) == 0;
        drop.Claimed &= (bits & 2) == 0;
        return true;
    }

    public bool Peek(uint uid, out bool mine, out bool claimed)
    {
        var drop = Find(uid);
        (mine, claimed) = (drop is { Mine: true }, drop is { Claimed: true });
        return drop != null;
    }

    public void Remove(uint uid)
    {
        if (Find(uid) is { } drop)
            drops.Remove(drop);
    }

    public void Clear()
    {
        drops.Clear();
        errands.Clear();
    }

    /// <summary>The pet begins anew. What it has gone for stays taken until the server answers or <see cref="ReleaseClaims"/>.</summary>
    public void ForgetPet(uint pet) => errands.Remove(pet);

    /// <summary>Whether a pet gets nothing to do for now.</summary>
    public bool Holding(uint pet, bool moving)
    {
        if (!errands.TryGetValue(pet, out var errand))
            return false;
        if (Now < errand.WaitsUntil || moving && Now < errand.ReturnsUntil)
            return true;
        errand.ReturnsUntil = 0;
        return false;
    }

    /// <summary>Whether a pet gets no nearer to its drop: then it is to be called back.</summary>
    public bool Stuck(uint pet, Vector3 at, bool picking)
    {
        if (!errands.TryGetValue(pet, out var errand) || errand.Item == 0)
            return false;
        var drop = Find(errand.Item);
        var distance = drop == null ? 0 : Vector3.Distance(at, drop.Place);
        var getsOn = picking || distance < errand.Nearest - Step;
        if (!getsOn && Now - errand.Since < Patience)
            return false;
        (errand.Nearest, errand.Since) = (distance, Now);
        if (getsOn)
            return false;
        // The drop is gone, or the pet was called back already, and the server says nothing: it is free again.
        if (drop == null || Now < drop.SkipUntil)
        {
            errand.Item = 0;
            drop?.Claimed = false;
            return false;
        }
        drop.SkipUntil = Now + SkipSeconds;
        errand.ReturnsUntil = Now + RecallSeconds;
        return true;
    }

    /// <summary>Sends a pet to the nearest drop that its settings allow.</summary>
    /// <param name="held">Whether a drop can't be taken yet because whoever left it still falls.</param>
    public bool TryPick(uint pet, PetPickup settings, Vector3 at, bool ownerDead, out uint item, Func<uint, bool> held)
    {
        item = 0;
        if ((settings & PetPickup.On) == 0 || !IsFree(pet, ownerDead))
            return false;
        var (best, nearest) = (default(Drop), Reach * Reach);
        foreach (var drop in drops)
            if (!drop.Claimed && Now >= drop.SkipUntil && (drop.Mine || (settings & PetPickup.Ownerless) != 0) && (settings & drop.Sort) != 0
                && Vector3.DistanceSquared(at, drop.Place) is var distance && distance < nearest && !held(drop.Uid))
                (best, nearest) = (drop, distance);
        return Claim(pet, best, out item);
    }

    /// <summary>The same by a filter, which is asked with the drop's own id and that of its kind.</summary>
    /// <param name="ownerless">Whether it may take what belongs to nobody.</param>
    public bool TryPickBrenx(uint pet, Vector3 at, bool ownerDead, bool ownerless, Func<uint, uint, BrenxPetFilter.Verdict>? verdict, out uint item, Func<uint, bool> held)
    {
        item = 0;
        if (verdict == null || !IsFree(pet, ownerDead))
            return false;
        var (best, nearest, sawClaimed) = (default(Drop), FilteredReach * FilteredReach, false);
        foreach (var drop in drops)
        {
            if (!drop.Mine && !ownerless || verdict(drop.Uid, drop.RefId) is var judged && judged == BrenxPetFilter.Verdict.Unknown || held(drop.Uid))
                continue;
            sawClaimed |= drop.Claimed;
            if (drop.Claimed || judged == BrenxPetFilter.Verdict.Skip || Now < drop.SkipUntil || Vector3.DistanceSquared(at, drop.Place) is var distance && distance >= FilteredReach * FilteredReach)
                continue;
            if (judged == BrenxPetFilter.Verdict.PickNow)
            {
                best = drop;
                break;
            }
            if (distance < nearest)
                (best, nearest) = (drop, distance);
        }
        if (best == null && sawClaimed)
            ReleaseClaims();
        return Claim(pet, best, out item);
    }

    /// <summary>Frees the drops for which no pet is on its way any more.</summary>
    public void ReleaseClaims()
    {
        foreach (var drop in drops)
            drop.Claimed &= IsSought(drop.Uid);
    }

    /// <summary>The server tells how a pet fared.</summary>
    /// <param name="item">0 when it doesn't say.</param>
    public void Answer(uint pet, bool success, ushort errorCode, uint item)
    {
        const int firstFinal = 1, lastFinal = 3; // for such reasons nobody gets it

        if (pet == 0)
            return;
        var errand = ErrandOf(pet);
        // A refusal may not say what it is about: else nobody would ever fetch that.
        if (!success && item == 0)
            item = errand.Item;
        // It may be about an earlier one, while the pet has gone on.
        if (item == 0 || item == errand.Item)
            errand.Item = 0;
        if (!success && errorCode == NotYet)
            errand.WaitsUntil = Now + WaitSeconds;
        if (Find(item) is not { } drop)
            return;
        if (success || (byte)errorCode is >= firstFinal and <= lastFinal)
            drops.Remove(drop);
        else
            (drop.Claimed, drop.SkipUntil) = (false, Now + (errorCode == NotYet ? ShortSkipSeconds : SkipSeconds));
    }

    /// <summary>What is no longer true of a drop that has come anew, by where it came from.</summary>
    public static int SourceClears(byte source) => source switch { 5 => 6, 6 => 7, _ => 0 };

    bool IsFree(uint pet, bool ownerDead) => pet != 0 && !ownerDead && !(errands.TryGetValue(pet, out var errand) && errand.Item != 0);

    bool Claim(uint pet, Drop? drop, out uint item)
    {
        item = drop?.Uid ?? 0;
        if (drop == null)
            return false;
        drop.Claimed = true;
        var errand = ErrandOf(pet);
        (errand.Item, errand.Nearest) = (item, float.PositiveInfinity);
        return true;
    }

    bool IsSought(uint uid)
    {
        foreach (var errand in errands.Values)
            if (errand.Item == uid)
                return true;
        return false;
    }

    Errand ErrandOf(uint pet)
    {
        if (!errands.TryGetValue(pet, out var errand))
            errands[pet] = errand = new();
        return errand;
    }

    int InsertAt(uint uid)
    {
        var (from, to) = (0, drops.Count);
        while (from < to)
        {
            var middle = (from + to) / 2;
            if (drops[middle].Uid < uid)
                from = middle + 1;
            else
                to = middle;
        }
        return from;
    }

    /// <summary>Something on the ground that a pet may fetch.</summary>
    public sealed class Drop(uint uid)
    {
        public uint Uid => uid;

        /// <summary>Its kind; 0 when unknown.</summary>
        public uint RefId { get; internal set; }

        /// <summary>The player's, or that of somebody who shares with him.</summary>
        public bool Mine { get; internal set; }
        public bool Gold { get; init; }
        public bool Equipment { get; init; }

        /// <summary>A pet has gone for it.</summary>
        public bool Claimed { get; internal set; }
        public float X { get; internal set; }
        public float Y { get; internal set; }
        public float Z { get; internal set; }

        /// <summary>Before that no pet is sent to it.</summary>
        public double SkipUntil { get; internal set; }

        internal Vector3 Place => new(X, Y, Z);
        internal PetPickup Sort => Gold ? PetPickup.Gold : Equipment ? PetPickup.Equipment : PetPickup.Others;
    }

    /// <summary>What a pet has gone for, 0 for nothing, and how it gets on.</summary>
    sealed class Errand
    {
        public uint Item { get; set; }

        /// <summary>How near it has come, and when.</summary>
        public float Nearest { get; set; }
        public double Since { get; set; }

        /// <summary>Until then it gets nothing to do.</summary>
        public double WaitsUntil { get; set; }

        /// <summary>Nor until then while it still walks, since it was called back.</summary>
        public double ReturnsUntil { get; set; }
    }
}
