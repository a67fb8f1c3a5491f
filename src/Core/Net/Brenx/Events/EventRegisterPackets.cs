using System.Globalization;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>An event as the server tells of it.</summary>
/// <param name="SubWindow">What registering does.</param>
public readonly record struct EventRegisterRow(uint Id, byte Status, byte Registered, uint SubWindow, uint SubWindowRef);

/// <summary>What the button of an event does.</summary>
public enum EventRegisterAction { None, Enter, Deregister, Register, AskFee, WebInterface }

/// <summary>Events for which the player registers beforehand, and which he then enters.</summary>
public static class EventRegisterPackets
{
    public const ushort ListRequest = 0x7450, RegisterRequest = 0x7451, DeregisterRequest = 0x7452, EnterRequest = 0x7453;
    public const ushort List = 0xAA19, Registered = 0xAA47;

    public const int MaxEntries = 255;

    /// <summary>A list that comes later is no answer any more.</summary>
    public const double AnswerSeconds = 10;

    /// <summary>Rows that the window shows, and how many desktop pixels right of the middle it opens.</summary>
    public const int Rows = 7, CentreShift = 120;

    /// <summary>NPCs with this option offer the list.</summary>
    public const byte NpcMode = 0x2B;

    public const string CaptionKey = "BRENX_UI_EVENTS_REGISTER_CAPTION_TEXT", ColumnKey = "BRENX_UI_EVENTS_REGISTER_COLUMN_NAME_TEXT",
        RegisterKey = "BRENX_UI_EVENTS_REGISTER_BUTTON_REGISTER_TEXT", DeregisterKey = "BRENX_UI_EVENTS_REGISTER_BUTTON_DEREGISTER_TEXT",
        EnterKey = "BRENX_UI_EVENTS_REGISTER_BUTTON_ENTER_TEXT", FeeTitleKey = "EVENT_REGISTER_GOLD_FEE_CONFIRMATION_TITLE",
        FeeTextKey = "EVENT_REGISTER_GOLD_FEE_CONFIRMATION_DESCRIPTION", NpcLineKey = "EVENT_REGISTER_NPCTALK_TEXT", CancelKey = "UIIT_CTL_CANCEL";

    // States of an event.
    const byte Closed = 0, Open = 1, Running = 2;

    // What registering does.
    const int WithFee = 0, AtOnce = 1, AlsoAtOnce = 2, OnWebPage = 4;

    const int RowBytes = 14;
    const string Place = "%s";

    static readonly Dictionary<string, string> english = new()
    {
        [CaptionKey] = "Events Register",
        [ColumnKey] = "Event Name",
        ["BRENX_UI_EVENTS_REGISTER_COLUMN_DESC_TEXT"] = "Description",
        [RegisterKey] = "Register",
        [DeregisterKey] = "Deregister",
        [EnterKey] = "Enter",
        [NpcLineKey] = "Register to Special Events",
        [FeeTitleKey] = "Confirmation Window",
        [FeeTextKey] = "Register fee is [%s] gold. Are you sure you want to proceed?",
        [CancelKey] = "Cancel",
    };

    /// <summary>What stands for a text that the game lacks; null for another key.</summary>
    public static string? English(string? key) => key == null ? null : english.GetValueOrDefault(key);

    public static Packet ListRequestPacket() => new(ListRequest);
    public static Packet Register(uint id) => About(RegisterRequest, id, asks: true);
    public static Packet Deregister(uint id) => About(DeregisterRequest, id, asks: false);
    public static Packet Enter(uint id) => About(EnterRequest, id, asks: true);

    /// <summary>The events of a list, as far as it is whole.</summary>
    public static List<EventRegisterRow> ReadList(Packet? packet)
    {
        if (packet == null || packet.RemainingRead() == 0)
            return [];
        var count = packet.ReadUInt8();
        var rows = new List<EventRegisterRow>(count);
        while (rows.Count < count && packet.RemainingRead() >= RowBytes)
            rows.Add(new(packet.ReadUInt32(), packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt32(), packet.ReadUInt32()));
        return rows;
    }

    /// <param name="registered">Not 0 when the player is.</param>
    public static bool TryReadRegistered(Packet? packet, out uint id, out byte registered)
    {
        (id, registered) = (0, 0);
        if (packet == null || packet.RemainingRead() < sizeof(uint) + 1)
            return false;
        (id, registered) = (packet.ReadUInt32(), packet.ReadUInt8());
        return true;
    }

    /// <summary>The text of an event's button; null for a state that nobody knows, which leaves the text.</summary>
    public static string? ButtonKey(EventRegisterEntry? entry, out bool enabled)
    {
        enabled = entry is { Id: > 0, Status: not Closed };
        return !enabled ? RegisterKey : entry!.Status switch
        {
            Running => EnterKey,
            Open => entry.Registered ? DeregisterKey : RegisterKey,
            _ => null,
        };
    }

    public static EventRegisterAction ActionFor(EventRegisterEntry? entry) => entry switch
    {
        not { Id: > 0 } => EventRegisterAction.None,
        { Status: Running } => EventRegisterAction.Enter,
        not { Status: Open } => EventRegisterAction.None,
        { Registered: true } => EventRegisterAction.Deregister,
        { SubWindow: AtOnce or AlsoAtOnce } => EventRegisterAction.Register,
        { SubWindow: WithFee } => entry.GoldFee > 0 ? EventRegisterAction.AskFee : EventRegisterAction.Register,
        { SubWindow: OnWebPage, SubWindowRef: > 0 } => EventRegisterAction.WebInterface,
        _ => EventRegisterAction.None,
    };

    public static string FeeText(int fee) => fee.ToString("#,0", CultureInfo.InvariantCulture);

    public static string FeeQuestion(string? pattern, int fee)
    {
        var place = pattern?.IndexOf(Place, StringComparison.Ordinal) ?? -1;
        return place < 0 ? pattern ?? "" : string.Concat(pattern.AsSpan(0, place), FeeText(fee), pattern.AsSpan(place + Place.Length));
    }

    public static string NotFound(uint id) => $"Event ID {id.ToString(CultureInfo.InvariantCulture)} not found in event registers";

    /// <param name="asks">Such requests end with an empty number.</param>
    static Packet About(ushort opcode, uint id, bool asks)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt32(id);
        if (asks)
            packet.WriteUInt16(0);
        return packet;
    }
}
