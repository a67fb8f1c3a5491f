using System.Globalization;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Icons below the map that the server gives out by number, and pages of its own that it opens.</summary>
public static class WebGuideProtocol
{
    public const ushort Token = 0xAA24, Web = 0xAA2D, Guides = 0xAA08;
    public const ushort GuideClick = 0x74B4, AutoEquipClick = 0x74EC, GuidesAsk = 0x74ED;

    /// <summary>Ends the asking for icons, and the offer to dress the character.</summary>
    public const ushort ClientReset = 0x3055;

    /// <summary>How the icons are asked for when no answer comes.</summary>
    public const double AskAgainSeconds = 0.5;
    public const int AskAgainTimes = 4;

    public const byte WebOpen = 1, WebClose = 2;
    public const byte GuidesList = 1, GuideShow = 2, GuideRemove = 3;
    public const int MaxList = 1000, MaxGuideId = 999;

    /// <param name="AutoEquip">Shows the icon that has the server dress the character.</param>
    /// <param name="Ids">All of a list, or the one that is shown or removed.</param>
    public sealed record GuidesMessage(byte Type, bool AutoEquip, IReadOnlyList<int> Ids);

    public static Packet Click(int guideId)
    {
        var packet = new Packet(GuideClick);
        packet.WriteUInt32(guideId);
        return packet;
    }

    public static Packet AutoEquip() => new(AutoEquipClick);
    public static Packet AskGuides() => new(GuidesAsk);

    public static bool TryReadWeb(Packet packet, out byte action, out int id)
    {
        (action, id) = (0, 0);
        if (packet.RemainingRead() < 1 + sizeof(int))
            return false;
        (action, id) = (packet.ReadUInt8(), packet.ReadInt32());
        return true;
    }

    /// <summary>Of a list that is too long or cut short, only the rest counts.</summary>
    public static GuidesMessage? ReadGuides(Packet packet)
    {
        if (packet.RemainingRead() < 1)
            return null;
        var type = packet.ReadUInt8();
        if (type != GuidesList)
            return packet.RemainingRead() < sizeof(int) ? null : new(type, false, [packet.ReadInt32()]);
        if (packet.RemainingRead() < 1 + sizeof(ushort))
            return null;
        var autoEquip = packet.ReadUInt8() == 1;
        int count = packet.ReadUInt16();
        return new(type, autoEquip, count > MaxList || packet.RemainingRead() < count * sizeof(int) ? [] : packet.ReadInt32Array(count));
    }

    /// <summary>A number of digits alone, none in front or behind.</summary>
    public static bool ReadDigits(string? text, out int value)
    {
        value = 0;
        return text is { Length: <= QuickPartyJoin.MaxDigits } && int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out value);
    }
}
