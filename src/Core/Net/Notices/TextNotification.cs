using System.Text;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Notices that the server has worded itself, and says where they show. They come as if somebody called them to all.</summary>
public static class TextNotification
{
    public const string Sender = "VZYRGUARD_NOTIFY";

    /// <summary>Stands for no colour.</summary>
    public const uint DefaultColor = 99;
    public const int MaxTextLength = 1024, MaxRawLength = 4096;

    const string CustomColorSetting = "USER_INTERFACE_CUSTOM_NOTIFICATION_COLOR_RGB", OldCustomColorSetting = "CLIENT_" + CustomColorSetting;
    const string ItemToken = "{ITEM:";
    const int MaxRecordBytes = 1024, MaxChatRecordBytes = 512;
    const uint Opaque = 0xFF000000;

    /// <summary>The banner that it shows on: the game's three, and two more.</summary>
    public enum Alert : byte { None, Pink, Green, Blue, Indigo, Custom }

    /// <param name="ChatBoxType">Of the line of chat that repeats it; 0 for none.</param>
    /// <param name="SystemBox">It also shows among the system messages.</param>
    /// <param name="Color">0xAARRGGBB; null for the usual one.</param>
    public readonly record struct Notice(string Text, Alert AlertType, byte ChatBoxType, bool SystemBox, uint? Color)
    {
        public uint SystemBoxArgb => Color ?? SystemMessageRules.ColorSystem;

        // What only some may say in their own colour is white here.
        public uint ChatArgb => Color ?? ((ChatType)ChatBoxType is ChatType.Notice or ChatType.Npc || JobChat.IsJobType((ChatType)ChatBoxType)
            ? uint.MaxValue
            : HudRules.ChatColor((ChatType)ChatBoxType));
    }

    public static NotifyWindow.Style IndigoStyle { get; } = new(190, 84, 0, 102, "center");

    /// <summary>In the colour that the server has chosen.</summary>
    public static NotifyWindow.Style CustomStyle(ClientSettings? settings)
    {
        const string frame = @"interface\ifcommon\com_center_";

        var rgb = settings?.GetInt(CustomColorSetting, settings.GetInt(OldCustomColorSetting, 0)) ?? 0;
        return new(70, (byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb, frame + "edge_custom.ddj", frame + "edge2_custom.ddj", frame + "corner_custom.ddj");
    }

    public static bool IsNotification(ChatMessage? message) => message is { Type: ChatType.Global, SenderName: Sender };

    public static bool TryRead(Packet packet, out Notice notice)
    {
        const int extras = 8;

        notice = default;
        if (packet.RemainingRead() == 0 || packet.ReadUInt8() != (byte)ChatType.Global
            || !packet.TryReadText(NoticeProtocol.MaxTextBytes, out var sender) || sender != Sender
            || !packet.TryReadPlayerText(ushort.MaxValue, out var text, lines: true))
            return false;
        if (packet.RemainingRead() < extras)
        {
            notice = Make(text, 0, 0, false, DefaultColor);
            return true;
        }
        var (alert, chatBox, systemBox, hasColor, color) = (packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt32());
        notice = Make(text, alert, chatBox, systemBox != 0, hasColor != 0 ? color : DefaultColor);
        return true;
    }

    /// <param name="color">One without alpha is opaque.</param>
    public static Notice Make(string text, byte alertType, byte chatBoxType, bool systemBox, uint color) => new(
        Cut(text, MaxRawLength), alertType <= (byte)Alert.Custom ? (Alert)alertType : Alert.None, chatBoxType, systemBox,
        color == DefaultColor ? null : color < 0x1000000 ? color | Opaque : color);

    /// <summary>The text with the names of the items that it mentions as {ITEM:id} or {ITEM:id:record}.</summary>
    /// <param name="linked">The item whose record came first.</param>
    public static string ShownText(string text, GameData data, out ZyrItem? linked)
    {
        var (record, recorded) = ((byte[]?)null, 0u);
        var shown = new StringBuilder(text.Length);
        var from = 0;
        while (text.IndexOf(ItemToken, from, StringComparison.Ordinal) is >= 0 and var token && text.IndexOf('}', token) is >= 0 and var end)
        {
            var parts = text[(token + ItemToken.Length)..end].Split(':', 2);
            var id = (uint)Math.Max(0, ItemPointsChat.Atoi(parts[0]));
            shown.Append(text, from, token - from).Append(data.Items?.Get(id) is { } row ? data.DisplayName(row) : "?");
            if (parts.Length == 2 && record == null)
                (record, recorded) = (RecordOf(parts[1]), id);
            from = end + 1;
        }
        linked = record != null && ReadRecord(record, data) is { } item && item.RefItemId == recorded ? item : null;
        return Cut(shown.Append(text, from, text.Length - from).ToString(), MaxTextLength);
    }

    static byte[]? RecordOf(string hex) =>
        hex.Length is 0 or > 2 * MaxRecordBytes || hex.Length % 2 != 0 || !hex.All(char.IsAsciiHexDigit) ? null : Convert.FromHexString(hex);

    /// <summary>The item that a line of chat leads to; null without one that the game knows.</summary>
    public static ZyrItem? ReadChatItem(byte[]? record, GameData data) =>
        record is { Length: > 0 and <= MaxChatRecordBytes } ? ReadRecord(record, data) : null;

    // A record that doesn't end with the item was not made for these game files.
    static ZyrItem? ReadRecord(byte[] record, GameData data)
    {
        try
        {
            var packet = new Packet(ChatProtocol.Receive, encrypted: false, massive: false, record);
            packet.Lock();
            return ItemReader.Read(packet, data) is { } item && packet.RemainingRead() == 0 && data.Items?.Get(item.RefItemId) != null ? item : null;
        }
        catch (Exception failure) when (failure is EndOfStreamException or FormatException)
        {
            return null;
        }
    }

    static string Cut(string text, int length) => text.Length <= length ? text : text[..length];
}
