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
