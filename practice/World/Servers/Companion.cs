using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>A beast that belongs to somebody and goes where he goes.</summary>
public abstract class Companion(uint id, uint body, PracticeCharacter owner) : Inhabitant(id, body)
{
    public PracticeCharacter Owner => owner;
    public bool IsRidden => owner.Rides == this;
    public DateTime Called { get; } = ServerTime.UtcNow;

    /// <summary>Null for those that carry nothing.</summary>
    public virtual Saddlebags? Load => null;

    /// <summary>Since when something stands between it and where it should be.</summary>
    internal DateTime? StuckSince { get; set; }
}

/// <summary>A horse for riding.</summary>
public sealed class Mount(uint id, PracticeCharacter owner) : Companion(id, Names.Objects.Horse, owner);

/// <summary>A man who was hired to go with somebody.</summary>
public sealed class Guardsman(uint id, PracticeCharacter owner) : Companion(id, Names.Objects.Guardsman, owner);

/// <summary>What somebody's pets are called and have learned, by their bodies.</summary>
public sealed class KnownPets
{
    public Dictionary<uint, KnownPet> All { get; set; } = [];

    public KnownPet Of(uint body) => All.TryGetValue(body, out var known) ? known : All[body] = new();
}

public sealed class KnownPet
{
    public string Name { get; set; } = "";
    public byte Level { get; set; } = 5;

    /// <summary>Within its level.</summary>
    public uint Experience { get; set; }

    public void Learn(uint lesson)
    {
        for (Experience += lesson; Experience >= ObjectTables.ExperienceOf(Level); Level++)
            Experience -= (uint)ObjectTables.ExperienceOf(Level);
    }
}

/// <summary>A pet that goes back into what called it, and comes again with its name and what it has learned.</summary>
/// <param name="scroll">The scroll's place in the bag.</param>
public abstract class Pet(uint id, uint body, PracticeCharacter owner, byte scroll) : Companion(id, body, owner)
{
    public KnownPet Known { get; } = owner.Notes.Of<KnownPets>().Of(body);

    public byte Scroll => scroll;
    public string Name { get => Known.Name; set => Known.Name = value; }
}

/// <summary>A piglet that fetches what its owner sends it for.</summary>
public sealed class Piglet(uint id, PracticeCharacter owner, byte scroll) : Pet(id, Names.Objects.Piglet, owner, scroll)
{
    /// <summary>Whichever comes, its owner finds there what he has left with the last one.</summary>
    public override Saddlebags Load { get; } = owner.Notes.Of<Saddlebags>();

    /// <summary>What it may take; the game heeds it, not the server.</summary>
    public uint Settings { get; set; } = (uint)(PetPickup.On | PetPickup.Ownerless | PetPickup.Gold | PetPickup.Equipment | PetPickup.Others);
    internal Drop? Prey { get; set; }
}

/// <summary>A tame wolf that fights beside its owner.</summary>
public sealed class TameWolf(uint id, PracticeCharacter owner, byte scroll) : Pet(id, Names.Objects.TameWolf, owner, scroll)
{
    public const uint MostHealth = ObjectTables.CompanionHealth;
    public const ushort Full = CosInfo.FullHgp;

    /// <summary>A hundredth of a full stomach lasts a minute, as its table row says.</summary>
    const double PointsPerSecond = Full / 100 / 60.0;

    double fed = 8000, fedAt = ServerTime.Seconds;

    public uint Health { get; set; } = MostHealth;
    public bool IsDead => Health == 0;

    /// <summary>How well fed it is.</summary>
    public ushort Fed
    {
        get => (ushort)Math.Max(fed - (ServerTime.Seconds - fedAt) * PointsPerSecond, 0);
        set => (fed, fedAt) = (value, ServerTime.Seconds);
    }

    /// <summary>When its body is gone, once it has fallen.</summary>
    internal DateTime? Lies { get; set; }

    /// <summary>Whether it joins its owner's fights; else it waits for an order.</summary>
    public bool Joins { get; set; } = true;
    internal Creature? Foe { get; set; }
    internal DateTime NextBlow { get; set; }
}
