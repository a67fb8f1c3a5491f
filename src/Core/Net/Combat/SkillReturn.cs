namespace ZyrMobile.Net;

/// <summary>Damage that comes back to an attacker, or that a skill's object on the ground deals.</summary>
public sealed class SkillReturn
{
    public const byte Numbers = 1, SkillHits = 2, ObjectHits = 3, OneNumber = 4;

    public byte Kind { get; init; }
    public byte Flags { get; init; }
    public uint Uid { get; init; }
    public uint SkillId { get; init; }
    /// <summary>Shown over the head.</summary>
    public List<uint> Figures { get; } = [];
    /// <summary>Null for mere numbers.</summary>
    public SkillAction? Hits { get; init; }

    public bool Dies => (Flags & 0x80) != 0;
}
