namespace ZyrMobile.Data;

/// <summary>
/// What kind of object a reference row is, packed into 16 bits: cash (bit 0), bionic (bit 1) and
/// four type levels of 3, 2, 4 and 5 bits.
/// </summary>
public readonly record struct TypeId(ushort Value)
{
    // Bionic and the first level; those and the second.
    const int ItemMask = 0x1E, KindMask = 0x7E;

    public TypeId(int cash, int bionic, int t1, int t2, int t3, int t4)
        : this((ushort)((cash & 1) | (bionic & 1) << 1 | (t1 & 7) << 2 | (t2 & 3) << 5 | (t3 & 15) << 7 | (t4 & 31) << 11))
    {
    }

    /// <summary>A creature: player, monster, NPC or pet.</summary>
    public bool Bionic => (Value & 2) != 0;
    public int T1 => Value >> 2 & 7;
    public int T2 => Value >> 5 & 3;
    public int T3 => Value >> 7 & 15;
    public int T4 => Value >> 11;

    public bool IsItem => (Value & ItemMask) == 0x0C;
    public bool IsEquipment => (Value & KindMask) == 0x2C;
    /// <summary>An item for pets and vehicles.</summary>
    public bool IsCosItem => (Value & KindMask) == 0x4C;
    /// <summary>Rings, earrings and necklaces.</summary>
    public bool IsAccessory => IsEquipment && T3 is (5 or 12);
    /// <summary>Any other item: potions, scrolls, stones, quest items …</summary>
    public bool IsEtc => (Value & KindMask) == 0x6C;

    public override string ToString() => $"{T1}-{T2}-{T3}-{T4}{(Bionic ? "b" : "")}";
}
