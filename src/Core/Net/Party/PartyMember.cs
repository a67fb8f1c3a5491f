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
}
