using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>In a war attackers first gather before the fortress, and may enter it when the fight begins.</summary>
enum WarPhase { Peace, Gathering, Fight }

/// <summary>A fortress in the server's own books.</summary>
sealed class PracticeFortress(uint id, string owner, string master)
{
    public uint Id => id;
    public string Name => id == Names.Fortresses.Heronwatch ? "Heronwatch" : "Otterholm";

    /// <summary>What a guild pays to fight for it.</summary>
    public uint ApplyCost { get; init; }

    /// <summary>The guild that holds it, and who leads that.</summary>
    public string Owner { get; set; } = owner;
    public uint OwnerId { get; set; }
    public string Master { get; set; } = master;

    /// <summary>What its guild says of itself.</summary>
    public string Introduction { get; set; } = "We keep the gate, the bread and the peace.";

    /// <summary>Percent, and what has come together.</summary>
    public short Tax { get; set; } = 5;
    public ulong Gold { get; set; } = 1840;

    /// <summary>Whom the guild has hired, a bit each.</summary>
    public byte Hired { get; set; } = FortressNpc.HireSmith;

    /// <summary>How far a war for it has come, and when that is over.</summary>
    public WarPhase Phase { get; private set; }
    public DateTime PhaseEnds { get; private set; }
    public bool IsAtWar => Phase != WarPhase.Peace;

    /// <summary>What the smith and the trainer have begun.</summary>
    public Work? Smith { get; set; }
    public Work? Trainer { get; set; }

    // Of its vault.
    public byte VaultOpened { get; set; }
    public bool IsVaultOpen { get; set; }

    public void Enter(WarPhase phase, TimeSpan lasts = default) => (Phase, PhaseEnds) = (phase, ServerTime.UtcNow + lasts);

    public void Write(Packet list)
    {
        list.WriteUInt32(id);
        list.WriteAscii(Owner);
        list.WriteUInt32(0);
        list.WriteAscii(Master);
        list.WriteAscii("");
        list.WriteUInt32Array<uint>([0, 0, 0]);
        list.WriteUInt8(IsAtWar ? 1 : 0);
        if (IsAtWar)
            list.WriteUInt32(Phase == WarPhase.Gathering ? (uint)Math.Max(0, Math.Ceiling((PhaseEnds - ServerTime.UtcNow).TotalSeconds)) : 0);
        list.WriteUInt8(0); // its heart lies open
    }

    /// <param name="Ends">When it is done.</param>
    public sealed record Work(uint Item, ushort Count, DateTime Ends)
    {
        public ulong SecondsLeft => (ulong)Math.Max(0, Math.Ceiling((Ends - ServerTime.UtcNow).TotalSeconds));
    }
}
