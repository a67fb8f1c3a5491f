using System.Text;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>How the server's own files word the coming and the end of rare monsters, and where they show it. What they lack, the game words itself.</summary>
public sealed class UniqueNotifications
{
    public const string FileName = RefObjectTable.TextDataDir + @"tavix\refuniquenotifications.txt";

    const int MaxBytes = 4 << 20, MostRows = 20_000, MaxKey = 127, MaxKiller = 127, MaxText = 255;

    /// <summary>Code name of the row for every other monster.</summary>
    const string Others = "xxx";

    const ushort Appeared = 3077, Killed = 3078;

    readonly Dictionary<string, Row> appear = new(StringComparer.Ordinal), die = new(StringComparer.Ordinal);

    readonly record struct Row(string Key, byte Alert, byte ChatBox, bool SystemBox, uint Color);

    public static UniqueNotifications Parse(byte[]? bytes)
    {
        var table = new UniqueNotifications();
        if (bytes is not { Length: <= MaxBytes })
            return table;
        var text = bytes is [0xFF, 0xFE, ..] ? Encoding.Unicode.GetString(bytes, 2, bytes.Length - 2) : ZyrText.CodePage(ZyrText.PlayerTextCodePage).GetString(bytes);
        foreach (var line in text.Split('\n'))
            table.Add([.. line.Split('\t').Select(static cell => cell.Trim())]);
        return table;
    }

    /// <summary>False when the game words the notice.</summary>
    /// <param name="notice">Null when nothing is to show: the killer's name is damaged, or the text gets too long.</param>
    public bool Read(Packet packet, GameData data, out TextNotification.Notice? notice)
    {
        const string killerPlace = "%s";

        notice = null;
        if (packet.RemainingRead() < sizeof(ushort) + sizeof(uint))
            return false;
        var kind = packet.ReadUInt16();
        var rows = kind == Appeared ? appear : kind == Killed ? die : null;
        if (rows is null or { Count: 0 } || data.Characters?.Get(packet.ReadUInt32()) is not { } monster
            || !rows.TryGetValue(monster.CodeName, out var row) && !rows.TryGetValue(Others, out row)
            || data.Names?.Get(row.Key) is not { Length: > 0 } text || text == row.Key)
            return false;
        if (kind == Killed)
        {
            if (!packet.TryReadPlayerText(MaxKiller, out var killer) || killer.Length == 0)
                return true;
            if (text.IndexOf(killerPlace, StringComparison.Ordinal) is >= 0 and var at)
                text = $"{text[..at]}{killer}{text[(at + killerPlace.Length)..]}";
        }
        if (text.Length <= MaxText)
            notice = TextNotification.Make(text, row.Alert, row.ChatBox, row.SystemBox, row.Color);
        return true;
    }

    // Code name, kind, key of the text, banner, chat, system messages, colour.
    void Add(string[] cells)
    {
        var (code, kind, key) = (Cut(Cell(0)), Cell(1).ToLowerInvariant(), Cut(Cell(2)));
        if (code.Length == 0 || code.StartsWith("//", StringComparison.Ordinal) || kind.Length == 0 || key.Length == 0)
            return;
        var rows = kind is "death" or "kill" ? die : appear;
        if (rows.Count < MostRows || rows.ContainsKey(code))
            rows[code] = new(key, (byte)Number(3), (byte)Number(4), Number(5) == 1, Cell(6).Length == 0 ? TextNotification.DefaultColor : (uint)Number(6));

        string Cell(int at) => at < cells.Length ? cells[at] : "";
        static string Cut(string text) => text.Length <= MaxKey ? text : text[..MaxKey];
        int Number(int at) => ItemPointsChat.Atoi(Cell(at));
    }
}

// How the game words the coming and the end of rare monsters.
public static partial class NoticeProtocol
{
    // By the key of their names: those whose coming and end have texts of their own.
    static readonly Dictionary<string, (string Appears, string? Dies, string Killed)> famousMonsters = new()
    {
        ["SN_MOB_CH_TIGERWOMAN"] = ("UIIT_MSG_APPEAR_TIGER_GIRL", "UIIT_MSG_DEAD_TIGER_GIRL", "UIIT_MSG_ANYONE_DEAD_TIGER_GIRL"),
        ["SN_MOB_KK_ISYUTARU"] = ("UIIT_MSG_APPEAR_IYUTARU", "UIIT_MSG_DEAD_IYUTARU", "UIIT_MSG_ANYONE_DEAD_IYUTARU"),
        ["SN_MOB_OA_URUCHI"] = ("UIIT_MSG_APPEAR_URRUCHI", "UIIT_MSG_DEAD_URRUCHI", "UIIT_MSG_ANYONE_DEAD_URRUCHI"),
        ["SN_MOB_TK_BONELORD"] = ("UIIT_MSG_APPEAR_BONELORD", "UIIT_MSG_DEAD_BONELORD", "UIIT_MSG_ANYONE_DEAD_BONELORD"),
        ["SN_MOB_RM_TAHOMET"] = ("UIIT_MSG_APPEAR_TAHOMET", null, "UIIT_MSG_ANYONE_DEAD_TAHOMET"),
    };

    static string Appears(string name, NoticeTexts texts) => famousMonsters.TryGetValue(name, out var keys)
        ? texts.T(keys.Appears)
        : texts.Fill("UIIT_MSG_APPEAR_UNIC", texts.T(name));

    static string Dies(string name, string killer, NoticeTexts texts)
    {
        famousMonsters.TryGetValue(name, out var keys);
        if (killer == Unknown)
            return keys.Dies == null ? texts.Fill("UIIT_MSG_DEAD_UNIC", texts.T(name)) : texts.Fill(keys.Dies);
        return keys.Killed == null ? texts.Fill("UIIT_MSG_ANYONE_DEAD_UNIC", killer, texts.T(name)) : texts.Fill(keys.Killed, killer);
    }
}
