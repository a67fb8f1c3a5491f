using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What somebody has done to a great monster, as the server counted it.</summary>
/// <param name="PartyDamage">Of his whole party.</param>
/// <param name="Ignores">Blows that passed its defence.</param>
public readonly record struct DamageCounterRow(string Name, uint Damage, uint PartyDamage, uint Ignores, uint Crits);

/// <summary>A member of the player's party.</summary>
public readonly record struct DamageCounterPartyRow(string Name, uint Damage);

/// <summary>One answer about a fight. Each answer fills it anew.</summary>
public sealed class DamageCounterUpdate
{
    public byte State { get; set; }

    /// <summary>In the world.</summary>
    public uint MonsterUid { get; set; }
    public uint RefObjId { get; set; }

    /// <summary>How long the end of the fight is to show; 0 for the usual time.</summary>
    public uint ShowMs { get; set; }

    /// <summary>Those who have done most, the first one first.</summary>
    public DamageCounterRow[] Rows { get; } = new DamageCounterRow[DamageCounterProtocol.MaxRows];
    public int RowCount { get; set; }

    /// <summary>The player's own place; 0 without one.</summary>
    public byte MyRank { get; set; }
    public DamageCounterRow MyRow { get; set; }
    public DamageCounterPartyRow[] Party { get; } = new DamageCounterPartyRow[DamageCounterProtocol.MaxRows];
    public int PartyCount { get; set; }

    public bool Dead => State == DamageCounterProtocol.StateDead;
}

/// <summary>Who has done how much damage to a great monster. The server counts.</summary>
public static partial class DamageCounterProtocol
{
    public const ushort Opcode = 0xAA1C;
    public const byte StateLive = 0, StateDead = 1;
    public const int MaxRows = 8, MaxNameBytes = 128;

    const uint White = 0xFFFFFFFF;

    static readonly uint[] firstColors = [0xFFFF0000, 0xFFFFFF00, 0xFF00FFFF];

    /// <summary>After false, the update may hold a mixture.</summary>
    public static bool TryRead(Packet packet, DamageCounterUpdate update)
    {
        const int head = 2 + 3 * sizeof(uint);

        if (packet.RemainingRead() < head)
            return false;
        (update.State, update.MonsterUid, update.RefObjId, update.ShowMs) = (packet.ReadUInt8(), packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32());
        int count = packet.ReadUInt8();
        if (count > MaxRows)
            return false;
        for (var i = 0; i < count; i++)
            if (!ReadRow(packet, out update.Rows[i], wide: false))
                return false;
        (update.RowCount, update.MyRank, update.MyRow, update.PartyCount) = (count, 0, default, 0);

        if (packet.RemainingRead() == 0)
            return true;
        update.MyRank = packet.ReadUInt8();
        if (update.MyRank != 0)
        {
            if (!ReadRow(packet, out var mine, wide: false))
                return false;
            update.MyRow = mine;
        }
        if (packet.RemainingRead() == 0)
            return true;
        count = packet.ReadUInt8();
        if (count > MaxRows)
            return false;
        for (var i = 0; i < count; i++)
        {
            if (!ReadName(packet, out var name) || packet.RemainingRead() < sizeof(uint))
                return false;
            update.Party[i] = new(name, packet.ReadUInt32());
        }
        update.PartyCount = count;
        return true;
    }

    /// <param name="wide">The counts of blows take four bytes each instead of two.</param>
    public static bool ReadRow(Packet packet, out DamageCounterRow row, bool wide)
    {
        row = default;
        if (!ReadName(packet, out var name) || packet.RemainingRead() < 2 * sizeof(uint) + 2 * (wide ? sizeof(uint) : sizeof(ushort)))
            return false;
        row = new(name, packet.ReadUInt32(), packet.ReadUInt32(), Count(), Count());
        return true;

        uint Count() => wide ? packet.ReadUInt32() : packet.ReadUInt16();
    }

    public static bool ReadName(Packet packet, out string name) => packet.TryReadText(MaxNameBytes, out name);

    /// <summary>0xAARRGGBB.</summary>
    /// <param name="rank">From 1 on.</param>
    public static uint RankColor(int rank) => rank >= 1 && rank <= firstColors.Length ? firstColors[rank - 1] : White;
}
