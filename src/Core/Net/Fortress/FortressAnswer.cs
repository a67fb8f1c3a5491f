namespace ZyrMobile.Net;

/// <summary>A moment as the people of a fortress name it, without its year.</summary>
/// <param name="DayOfWeek">0 is Sunday.</param>
public readonly record struct FortressTime(byte Month, byte Day, byte DayOfWeek, byte Hour, byte Minute);

/// <summary>What somebody in a fortress answered. Each kind fills a few of these; the others stay empty.</summary>
public sealed class FortressAnswer
{
    /// <summary>One of <see cref="FortressNpc"/>.</summary>
    public byte Kind { get; set; }
    public byte Result { get; set; }

    /// <summary>Why it was refused: see <see cref="FortressNpc.ErrorKey"/>.</summary>
    public ushort Error { get; set; }
    public bool Accepted => Result == 1;

    public uint Fortress { get; set; }

    /// <summary>Percent.</summary>
    public short Tax { get; set; }
    public ulong Gold { get; set; }

    /// <summary>Whom the guild has hired, a bit each.</summary>
    public byte Hired { get; set; }

    // The last war and the next one; or begin and end of the war, then of the time to apply for it.
    public FortressTime Time0 { get; set; }
    public FortressTime Time1 { get; set; }
    public FortressTime Time2 { get; set; }
    public FortressTime Time3 { get; set; }

    /// <summary>1 when a guild has applied for the next war, 0 when none has.</summary>
    public byte Applied { get; set; }
    public bool MyApplication { get; set; }
    public uint MyApplicationFortress { get; set; }

    /// <summary>0 to take it, otherwise to help a guild of the union.</summary>
    public byte MyApplicationType { get; set; }

    public uint Zone { get; set; }
    public byte UpgradeType { get; set; }
    public uint Hp { get; set; }

    // What the smith or the trainer makes.
    public bool Producing { get; set; }
    public uint Item { get; set; }
    public ushort Count { get; set; }
    public bool Done { get; set; }
    public ulong SecondsLeft { get; set; }

    public ushort Gate { get; set; }

    /// <summary>How long the upgrades of structures still take.</summary>
    public List<(uint Zone, uint Minutes)> Structures { get; } = [];
    public string Text { get; set; } = "";
    public List<GpHistoryRow> History { get; } = [];

    /// <summary>How often the dungeon was made today, whether it is there, how many are in it, and whether entering costs nothing.</summary>
    public byte DungeonMade { get; set; }
    public byte DungeonCreated { get; set; }
    public byte DungeonInside { get; set; }
    public byte DungeonFree { get; set; }
}
