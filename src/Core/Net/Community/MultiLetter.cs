using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>A letter to several: members of the player's guild, or masters of the guilds in its union.</summary>
public static class MultiLetter
{
    public enum Mode : byte { Single, Guild, Union }

    public static bool GuildLetterOn(Guild? guild) => guild is { Exists: true, Level: >= GuildProtocol.GuildLetterLevel };
    public static bool UnionLetterOn(Guild? guild) => guild is { Exists: true, Level: >= GuildProtocol.UnionLetterLevel };

    public static Packet Send(Mode mode, IReadOnlyList<string>? receivers, string? text)
    {
        var packet = new Packet(CommunityProtocol.LetterSendMany);
        if (mode != Mode.Single)
            packet.WriteUInt8((byte)mode);
        var count = Math.Min(receivers?.Count ?? 0, byte.MaxValue);
        packet.WriteUInt8(count);
        for (var i = 0; i < count; i++)
            packet.WriteAscii(CommunityProtocol.CleanLetterText(receivers![i]));
        CommunityProtocol.WriteLetterText(packet, text);
        return packet;
    }
}

/// <summary>Whom the player can choose for such a letter, and has chosen.</summary>
public sealed class MultiLetterList
{
    readonly List<MultiLetterEntry> entries = [];

    public IReadOnlyList<MultiLetterEntry> Entries => entries;

    /// <summary>Whether guild members or the union's guilds are listed.</summary>
    public MultiLetter.Mode Mode { get; private set; } = MultiLetter.Mode.Guild;

    /// <summary>What the next <see cref="ToggleAll"/> takes back.</summary>
    public bool SelectAll { get; private set; }

    /// <summary>Lists them anew, with nobody chosen.</summary>
    public void Fill(Guild? guild, MultiLetter.Mode mode)
    {
        (Mode, SelectAll) = (mode, false);
        entries.Clear();
        if (guild is not { Exists: true })
            return;
        var ids = mode == MultiLetter.Mode.Union ? guild.Union.Select(static each => each.Id) : guild.Members.Select(static each => each.Id);
        entries.AddRange(ids.Distinct().Order().Select(static id => new MultiLetterEntry(id, false)));
    }

    public void SetChecked(uint id, bool on)
    {
        var at = entries.FindIndex(entry => entry.Id == id);
        if (at >= 0)
            entries[at] = new(id, on);
    }

    public void ToggleAll()
    {
        SelectAll = !SelectAll;
        for (var i = 0; i < entries.Count; i++)
            entries[i] = entries[i] with { Checked = SelectAll };
    }

    /// <summary>The names of those chosen who are still there.</summary>
    public List<string> Receivers(Guild? guild) => guild is not { Exists: true } ? [] :
    [
        .. from entry in entries
           where entry.Checked
           let name = Mode == MultiLetter.Mode.Union ? guild.FindUnionGuild(entry.Id)?.MasterName : guild.Find(entry.Id)?.Name
           where !string.IsNullOrEmpty(name)
           select name,
    ];
}

/// <param name="Id">Of a guild member, or of a guild in the union.</param>
public readonly record struct MultiLetterEntry(uint Id, bool Checked);
