/*
 * Reads the two fortress war messages into rows and turns their numbers and names into text for
 * display. TryReadKillCounter has TryReadTab read one tab after another from the same packet,
 * while TryReadHeart reads a plain list of names and damage. Each read moves the packet on, so the
 * order of reads is the wire format, and a failed read leaves the packet partly consumed. The
 * formatting methods keep no state.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <param name="Guild">Only of players.</param>
public readonly record struct FortressCountRow(string Name, string Guild, uint Kills, uint Deaths);

/// <summary>The best of a war, and how the player stands.</summary>
public sealed class FortressCountTab
{
    /// <summary>
    /// TopRows is only the starting capacity here; TryReadTab keeps the limit.
    /// </summary>
    public List<FortressCountRow> Rows { get; } = new(FortressCounterPackets.TopRows);
    public uint Rank { get; set; }
    public uint Kills { get; set; }
    public uint Deaths { get; set; }
}

/// <summary>What is counted while guilds fight for a fortress: who kills most, and who does most harm to its heart.</summary>
public static class FortressCounterPackets
{
    public const ushort KillCounter = 0xAA36, HeartCounter = 0xAA2A;
    public const int TopRows = 5, MaxTextBytes = 1023, MaxChars = 63;

    /// <summary>The tabs and how many there are.</summary>
    public const int Players = 0, Guilds = 1, Unions = 2, Tabs = 3;

    /// <summary>
    /// The index is how many times the number was divided by 1000.
    /// </summary>
    static readonly string[] units = ["", "k", "M", "B", "T"];

    static readonly Dictionary<string, string> english = new()
    {
        ["BRENX_UI_FORTRESSBATTLELOG_CAPTION"] = "Fortress Kill Counter",
        ["BRENX_UI_FORTRESSBATTLELOG_TAB_PLAYERS"] = "Players",
        ["BRENX_UI_FORTRESSBATTLELOG_TAB_GUILDS"] = "Guilds",
        ["BRENX_UI_FORTRESSBATTLELOG_TAB_UNIONS"] = "Unions",
        ["BRENX_UI_FORTRESSBATTLELOG_HEADER_RANK"] = "#",
        ["BRENX_UI_FORTRESSBATTLELOG_HEADER_NAME_PLAYERS"] = "Character / Guild",
        ["BRENX_UI_FORTRESSBATTLELOG_HEADER_NAME_GUILDS"] = "Guild Name",
        ["BRENX_UI_FORTRESSBATTLELOG_HEADER_NAME_UNIONS"] = "Union Master",
        ["BRENX_UI_FORTRESSBATTLELOG_HEADER_KILLS"] = "Kill(s) / Death(s)",
        ["BRENX_UI_FORTRESSBATTLELOG_NONE"] = "<none>",
        ["BRENX_HEART_BATTLELOG_CAPTION_TEXT"] = "Fortress War Heart",
    };

    /// <summary>What stands for a text that the game lacks; null for another key.</summary>
    public static string? English(string? key) => key == null ? null : english.GetValueOrDefault(key);

    /// <param name="tabs">Players, guilds and unions.</param>
    public static bool TryReadKillCounter(Packet packet, [NotNullWhen(true)] out FortressCountTab[]? tabs)
    {
        tabs = null;
        var read = new FortressCountTab[Tabs];
        // The tabs come in the order of their constants, and only the players' rows carry a guild
        // name. One bad tab refuses the whole message, so tabs stays null.
        for (var i = 0; i < Tabs; i++)
            if (!TryReadTab(packet, i == Players, out read[i]))
                return false;
        tabs = read;
        return true;
    }

    /// <param name="guild">Each row names the player's guild.</param>
    public static bool TryReadTab(Packet packet, bool guild, out FortressCountTab tab)
    {
        tab = new();
        if (packet.RemainingRead() < 1)
            return false;
        for (var left = packet.ReadUInt8(); left > 0; left--)
        {
            var guildName = "";
            // The guild text is read only when guild is true; otherwise guildName stays empty and
            // no bytes are taken for it.
            if (!TryReadText(packet, out var name) || guild && !TryReadText(packet, out guildName) || packet.RemainingRead() < 2 * sizeof(uint))
                return false;
            var row = new FortressCountRow(name, guildName, packet.ReadUInt32(), packet.ReadUInt32());
            // Rows beyond the limit are still read, because the player's own numbers follow the
            // last row. With 8 rows sent, 8 are read and 5 kept.
            if (tab.Rows.Count < TopRows)
                tab.Rows.Add(row);
        }
        if (packet.RemainingRead() < 3 * sizeof(uint))
            return false;
        (tab.Rank, tab.Kills, tab.Deaths) = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32());
        return true;
    }

    public static bool TryReadHeart(Packet packet, out List<(string Name, uint Damage)> rows)
    {
        rows = [];
        if (packet.RemainingRead() < 1)
            return false;
        // Nothing is read after this list, so the count can be cut before the loop: of 8 rows
        // sent, the last 3 stay unread.
        for (var left = Math.Min(packet.ReadUInt8(), (byte)TopRows); left > 0; left--)
        {
            // On failure, rows still holds those read before the bad one.
            if (!TryReadText(packet, out var name) || packet.RemainingRead() < sizeof(uint))
                return false;
            rows.Add((name, packet.ReadUInt32()));
        }
        return true;
    }

    /// <summary>One that nobody can have reads as empty.</summary>
    public static bool TryReadText(Packet packet, out string text)
    {
        if (!packet.TryReadPlayerText(MaxTextBytes, out text))
            return false;
        // An overlong name is blanked but still counts as read, so its row and the numbers after
        // it are kept.
        if (text.Length > MaxChars)
            text = "";
        return true;
    }

    /// <summary>1.23M: three digits or so say enough.</summary>
    public static string FormatDamage(uint damage)
    {
        double shown = damage;
        var unit = 0;
        // 1,234,567 is divided twice, to 1.234567, and reads as "1.23M"; 45,600 reads as "45.6k".
        // The bound on unit keeps the index inside units.
        for (; shown >= 1000 && unit < units.Length - 1; unit++)
            shown /= 1000;
        return shown.ToString(shown < 10 ? "0.00" : shown < 100 ? "0.0" : "0", CultureInfo.InvariantCulture) + units[unit];
    }

    /// <summary>
    /// A player without a guild gets the bare name, with no slash.
    /// </summary>
    public static string LineName(string? name, string? guild, bool players) => players && !string.IsNullOrEmpty(guild) ? $"{name} / {guild}" : name ?? "";

    public static string KillsDeaths(uint kills, uint deaths) => string.Create(CultureInfo.InvariantCulture, $"{kills} / {deaths}");
}
