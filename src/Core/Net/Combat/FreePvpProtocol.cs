using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>
/// Fights between five teams, which players join by putting on a cape: what the server tells of them, and the marks that
/// stand over heads then. Readers answer false for notices that are cut short.
/// </summary>
public static class FreePvpProtocol
{
    public const ushort ModeAnswer = PkRules.PvpMode, StateBegin = 0x3041, StateEnd = 0x3042, FlagWorldBar = 0x34B1, Arena = 0x34D2;
    public const byte AnswerOk = 1, AnswerError = 2, KindFreePvp = 2, NoCape = 255;
    public const int Teams = 5;

    /// <summary>Marks that are no cape.</summary>
    public const uint HelperMark = 0x8000001E, GuildWarMark = 0x80000028;

    /// <summary>What a player has a mark for; the highest one shows.</summary>
    public const byte MarkBitHelper = PlayerMarkByte.Helper, MarkBitGuildWar = 4, MarkBitCape = 8;

    /// <summary>The countdown below a name, in layout units, and its seconds where the server doesn't tell them.</summary>
    public const float BarPixelsPerSecond = 4.8f;
    public const byte FlagBarSeconds = 5;

    /// <summary>The refusal that also ends the wait.</summary>
    public const ushort ErrorCancelChangeTeam = 0x800B;

    const uint BeforeCapes = 0x8000002B, BeforeJoining = 0x80000030;
    const byte FlagWorldBarState = 10, ArenaMessageUpdate = 255, ArenaMyBarMessage = 130;
    const int StateBytes = sizeof(uint) + 1;

    static readonly string[]
        CapeSets = ["SYSTEM_FREEPVP_RED", "SYSTEM_FREEPVP_GRAY", "SYSTEM_FREEPVP_BLUE", "SYSTEM_FREEPVP_WHITE", "SYSTEM_FREEPVP_YELLOW"],
        JoiningSets =
        [
            "SYSTEM_FREEPVP_CHANGE_RED", "SYSTEM_FREEPVP_CHANGE_GRAY", "SYSTEM_FREEPVP_CHANGE_BLUE", "SYSTEM_FREEPVP_CHANGE_WHITE",
            "SYSTEM_FREEPVP_CHANGE_YELLOW",
        ];

    /// <summary>The mark of a team, 0 for none; and that of somebody who is about to join it.</summary>
    public static uint CapeMark(int team) => IsTeam(team) ? BeforeCapes + (uint)team : 0;
    public static uint JoiningMark(int team) => IsTeam(team) ? BeforeJoining + (uint)team : 0;

    public static bool IsTeam(int team) => team is >= 1 and <= Teams;

    public static bool IsCapeMark(uint mark) => mark is > BeforeCapes and <= BeforeCapes + Teams;

    /// <summary>Whether a mark tells a team, worn or asked for.</summary>
    public static bool IsTeamMark(uint mark) => mark is > BeforeCapes and <= BeforeJoining + Teams;

    public static byte NextMarkBits(byte bits, byte cape, bool guildAtWar, bool noJob, bool fortressWarHere)
    {
        if (PkRules.HasCape(cape) && !fortressWarHere)
            return (byte)(bits | MarkBitCape);
        bits = (byte)(bits & ~MarkBitCape);
        if (!guildAtWar)
            return (byte)(bits & ~MarkBitGuildWar);
        return noJob && !fortressWarHere ? (byte)(bits | MarkBitGuildWar) : bits;
    }

    /// <param name="teamAsked">The player waits for a team: its mark stays.</param>
    /// <param name="act">Whether the mark is to be put.</param>
    public static uint MarkOfBits(byte bits, byte cape, bool teamAsked, out bool act)
    {
        var mark = (bits & MarkBitCape) != 0 ? CapeMark(cape) : ResetMark(bits);
        act = mark != 0 || (bits & MarkBitCape) == 0 && !teamAsked;
        return mark;
    }

    /// <summary>What is left without a cape.</summary>
    public static uint ResetMark(byte bits) => (bits & MarkBitGuildWar) != 0 ? GuildWarMark : (bits & MarkBitHelper) != 0 ? HelperMark : 0;

    /// <summary>The effect set of a mark; null for an unknown one.</summary>
    public static string? MarkSet(uint mark) => mark switch
    {
        HelperMark => "SYSTEM_HELPERMARK",
        GuildWarMark => "SYSTEM_GUILD_WAR_MARK",
        > BeforeCapes and <= BeforeCapes + Teams => CapeSets[mark - BeforeCapes - 1],
        > BeforeJoining and <= BeforeJoining + Teams => JoiningSets[mark - BeforeJoining - 1],
        _ => null,
    };

    /// <summary>Width of the countdown in layout units, which shrinks by whole ones; -1 when it is over.</summary>
    public static float BarWidth(byte seconds, double elapsedMs) => seconds == 0 || elapsedMs > seconds * 1000
        ? -1
        : seconds * BarPixelsPerSecond - MathF.Floor((int)(Math.Max(0, elapsedMs) / 100) * (BarPixelsPerSecond / 10));

    public static bool ReadAnswer(Packet packet, out byte result, out uint player, out byte team, out ushort error)
    {
        (result, player, team, error) = (0, 0, 0, 0);
        if (packet.RemainingRead() < 1)
            return false;
        result = packet.ReadUInt8();
        switch (result)
        {
            case AnswerError when packet.RemainingRead() < sizeof(ushort):
            case AnswerOk when packet.RemainingRead() < StateBytes:
                return false;
            case AnswerError:
                error = packet.ReadUInt16();
                break;
            case AnswerOk:
                (player, team) = (packet.ReadUInt32(), packet.ReadUInt8());
                break;
        }
        return true;
    }

    /// <param name="step">1 begins a change of teams, 2 only lets wait; other kinds have none.</param>
    /// <param name="value">Seconds.</param>
    public static bool ReadStateBegin(Packet packet, out uint player, out byte kind, out byte step, out byte value)
    {
        (step, value) = (0, 0);
        if (!ReadStateEnd(packet, out player, out kind))
            return false;
        if (kind != KindFreePvp)
            return true;
        if (packet.RemainingRead() < 1)
            return false;
        step = packet.ReadUInt8();
        if (step is not (1 or 2))
            return true;
        if (packet.RemainingRead() < 1)
            return false;
        value = packet.ReadUInt8();
        return true;
    }

    public static bool ReadStateEnd(Packet packet, out uint player, out byte kind)
    {
        (player, kind) = (0, 0);
        if (packet.RemainingRead() < StateBytes)
            return false;
        (player, kind) = (packet.ReadUInt32(), packet.ReadUInt8());
        return true;
    }

    /// <summary>Somebody's countdown in a war for flags begins.</summary>
    public static bool ReadFlagWorldBar(Packet packet, out uint player)
    {
        player = 0;
        if (packet.RemainingRead() < StateBytes || packet.ReadUInt8() != FlagWorldBarState)
            return false;
        player = packet.ReadUInt32();
        return true;
    }

    /// <summary>The player's own countdown in an arena begins.</summary>
    public static bool IsArenaMyBar(Packet packet) =>
        packet.RemainingRead() >= 2 && packet.ReadUInt8() == ArenaMessageUpdate && packet.ReadUInt8() == ArenaMyBarMessage;

    /// <summary>The text for a refusal; null for an unknown one.</summary>
    public static string? ErrorKey(ushort code) => code switch
    {
        0x8006 => "UIIT_MGS_ERR_FRPVP_ON",
        0x8007 => "UIIT_MGS_ERR_FRPVP_JOB_STATE",
        0x8008 => "UIIT_MGS_ERR_FRPVP_OFF",
        0x8009 => "UIIT_MGS_ERR_FRPVP_OFF_CANCEL",
        0x800A => "UIIT_MGS_ERR_FRPVP_CHANGE_TEAM",
        ErrorCancelChangeTeam => "UIIT_MGS_ERR_FRPVP_CANCEL_CHANGE_TEAM",
        _ => null,
    };

    /// <summary>The text for a state that ended early.</summary>
    public static string EndKey(byte kind, bool leaveSent, byte cape) =>
        kind != KindFreePvp ? "UIIT_MSG_STRIP_CANCEL"
        : leaveSent ? "UIIT_MGS_ERR_FRPVP_OFF_CANCEL"
        : PkRules.HasCape(cape) ? "UIIT_MGS_ERR_FRPVP_CANCEL_CHANGE_TEAM"
        : "UIIT_MGS_ERR_FRPVP_ON_CANCEL";
}
