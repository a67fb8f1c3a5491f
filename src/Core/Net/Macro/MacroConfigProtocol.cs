using System.Globalization;
using System.Text;
using KestravaSecurityApi;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>What a text of the bot's settings is about.</summary>
public enum MacroConfigType : byte { Potion, Skill, Hunt, PartyBuff, AutoScroll, AutoParty }

/// <summary>The bot's settings are kept by the server, a text for each kind.</summary>
public static class MacroConfigProtocol
{
    public enum ReplyKind : byte
    {
        NotMacro,
        Config,
        /// <summary>All of them have been sent.</summary>
        Done,
        Unknown,
    }

    public const ushort Request = 0x7516, Reply = 0x206B;
    public const byte Marker = 0xFD, ActionSave = 3, ActionLoad = 4, ActionConfig = 4, ActionDone = 5;

    /// <summary>How many kinds there are.</summary>
    public const int TypeCount = 6;

    /// <summary>Of one text.</summary>
    public const int MaxBytes = 3500;

    static readonly Encoding Ansi = ZyrText.CodePage(ZyrText.PlayerTextCodePage);

    public static Packet Load()
    {
        var packet = new Packet(Request);
        packet.WriteUInt8Array([Marker, ActionLoad]);
        return packet;
    }

    public static Packet Save(MacroConfigType type, string? json)
    {
        var packet = new Packet(Request);
        packet.WriteUInt8Array([Marker, ActionSave, (byte)type]);
        packet.WriteAscii(json ?? "");
        return packet;
    }

    public static ReplyKind Read(Packet? packet, out MacroConfigType type, out string? json)
    {
        (type, json) = (default, null);
        if (packet == null || packet.RemainingRead() < 2 || packet.ReadUInt8() != Marker)
            return ReplyKind.NotMacro;
        var action = packet.ReadUInt8();
        if (action == ActionDone)
            return ReplyKind.Done;
        if (action != ActionConfig || packet.RemainingRead() < 3 || packet.ReadUInt8() is var kind && kind >= TypeCount || !packet.TryReadText(MaxBytes, out var text, lines: true))
            return ReplyKind.Unknown;
        (type, json) = ((MacroConfigType)kind, text);
        return ReplyKind.Config;
    }

    /// <summary>How many bytes a text needs on its way.</summary>
    public static int ByteCount(string? json) => json == null ? 0 : Ansi.GetByteCount(json);

    /// <summary>Names may have letters that the code page lacks: they are written as numbers, or would come back as question marks.</summary>
    public static string Sendable(string? json)
    {
        if (string.IsNullOrEmpty(json) || Ansi.GetString(Ansi.GetBytes(json)) == json)
            return json ?? "";
        var text = new StringBuilder(json.Length + 32);
        foreach (var letter in json)
            if (char.IsAscii(letter))
                text.Append(letter);
            else
                text.Append(CultureInfo.InvariantCulture, $@"\u{(int)letter:x4}");
        return text.ToString();
    }
}

/// <summary>Tells the server what the bot did for the hunt.</summary>
public static class MacroHuntProtocol
{
    public const ushort DailyUse = 0x715F;

    public static Packet EnergyOfLife(uint item, uint fill)
    {
        var packet = new Packet(DailyUse);
        packet.WriteUInt32(item);
        packet.WriteUInt32(fill);
        return packet;
    }
}
