namespace ZyrMobile.Practice.Servers;

/// <summary>A beast that belongs to somebody and goes where he goes.</summary>
public abstract class Companion(uint id, uint body, PracticeCharacter owner) : Inhabitant(id, body)
{
    public PracticeCharacter Owner => owner;
    public bool IsRidden => owner.Rides == this;
}

/// <summary>A horse for riding.</summary>
public sealed class Mount(uint id, PracticeCharacter owner) : Companion(id, Names.Objects.Horse, owner);

/// <summary>A tame wolf that fights beside its owner. Its scroll remembers nothing: each time another one comes.</summary>
/// <param name="scroll">The place in the bag from which it was called.</param>
public sealed class TameWolf(uint id, PracticeCharacter owner, byte scroll) : Companion(id, Names.Objects.TameWolf, owner)
{
    public byte Scroll => scroll;
    public string Name { get; set; } = "";
    public uint Experience { get; set; }

    /// <summary>Whether it joins its owner's fights; else it waits for an order.</summary>
    public bool Joins { get; set; } = true;
    internal Creature? Foe { get; set; }
    internal DateTime NextBlow { get; set; }
}
