namespace ZyrMobile.Net;

/// <summary>One member of a party.</summary>
public sealed class PartyMember
{
    /// <summary>The player's account id.</summary>
    public uint Id { get; set; }
    public string Name { get; set; } = "";
    public uint RefObjId { get; set; }
    public byte Level { get; set; }

    /// <summary>Tenths of a full bar, or ninths: the most is <see cref="HpMax"/>.</summary>
    public byte Hp { get; set; } = 10;
    public byte Mp { get; set; } = 10;
    public byte HpMax { get; set; } = 10;
    public byte MpMax { get; set; } = 10;
    public bool Dead { get; set; }
    /// <summary>Both bars as received last.</summary>
    public byte Vitals { get; set; } = 0xAA;
    public short Region { get; set; }
    public float X { get; set; }
    public float Y { get; set; }
    public float Z { get; set; }
    public uint WorldId { get; set; }
    public string Guild { get; set; } = "";
    public uint Mastery1 { get; set; }
    public uint Mastery2 { get; set; }

    public float HpFraction => QuickPartyRules.Fraction(Hp, HpMax);
    public float MpFraction => QuickPartyRules.Fraction(Mp, MpMax);

    /// <summary>Takes over what a change carried.</summary>
    public void Merge(PartyMember? from, PartyFields mask)
    {
        if (from == null)
            return;
        if (mask.HasFlag(PartyFields.Name))
            (Name, RefObjId) = (from.Name, from.RefObjId);
        if (mask.HasFlag(PartyFields.Level))
            Level = from.Level;
        if (mask.HasFlag(PartyFields.Vitals))
            QuickPartyRules.ChangedVitals(this, from.Vitals);
        if (mask.HasFlag(PartyFields.Position))
            (Region, X, Y, Z, WorldId) = (from.Region, from.X, from.Y, from.Z, from.WorldId);
        if (mask.HasFlag(PartyFields.Guild))
            Guild = from.Guild;
        if (mask.HasFlag(PartyFields.Masteries))
            (Mastery1, Mastery2) = (from.Mastery1, from.Mastery2);
    }
}

/// <summary>Which fields a member's record on the wire has.</summary>
[Flags]
public enum PartyFields : byte
{
    None = 0, Name = 1, Level = 2, Vitals = 4, Masteries = 8, Id = 0x10, Position = 0x20, Guild = 0x40, Flag = 0x80,
}

public enum PartyChange : byte { Dismissed = 1, Joined = 2, Left = 3, Changed = 6, NewLeader = 9 }

public enum PartyLeave : byte { None, Logout, Left, Migration, Banished }

/// <summary>One change of the party.</summary>
/// <param name="Member">What came of the member: all of him when he joined, else the fields of <paramref name="Mask"/>.</param>
public readonly record struct PartyUpdate(PartyChange Kind, uint MemberId = 0, PartyLeave Reason = PartyLeave.None, PartyMember? Member = null, PartyFields Mask = default);
