using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The window of a bundle: a button for each item that it holds, and one to leave.</summary>
public static class CompositeItemRules
{
    public const ushort UseRequestOpcode = 0x715F;

    /// <summary>Why the server would refuse a linked item.</summary>
    public const ushort DeadCode = 0x1889, CartCode = 0x185E, MurdererCode = 0x1875, AliveCode = 0x1887;

    public const string LayoutFile = "ifcompositeitemwnd.txt", FrameControl = "GDR_COMPOSITE_FRAME", TileControl = "GDR_COMPOSITE_BGTILE";
    public const string FramePicture = @"interface\frame\mframe_wnd_", ButtonPicture = @"interface\system\sys_button.ddj";
    public const string TitleKey = "UIIT_STT_CONFIRM_BOX", CancelKey = "UIIT_CTL_CANCEL";
    public const int Width = 214, ButtonX = 31, ButtonWidth = 150, ButtonHeight = 25, FirstButtonId = 10;

    const int ReturnScrolls = 3, ReturnScroll = 1, ReverseReturn = 3, OtherScrolls = 13, Revival = 6;

    /// <summary>What a button was pressed for.</summary>
    public enum Press : byte { None, Use, Cancel }

    public enum UseKind : byte { None, Refused, AskDestination, Send }

    public readonly record struct Use(UseKind Kind, ushort Code = 0);

    public static string Label(string? name, byte count) => $"{name}({count})";
    public static bool Enabled(byte count) => count != 0;

    /// <param name="built">How many items had a button when the window was made; the next one cancels.</param>
    public static Press Click(BoardLinkedItems? linked, uint package, int index, int built, out BoardLinkedItems.Record record)
    {
        record = default;
        if (index == built)
            return Press.Cancel;
        return index < built && linked?.RecordOf(package, index, out record) == true ? Press.Use : Press.None;
    }

    /// <param name="transportSelected">The player leads a transport that wouldn't come along.</param>
    /// <param name="pvpState">See <see cref="PkRules"/>.</param>
    public static Use Decide(TypeId linkedItem, byte count, bool alive, bool transportSelected, byte pvpState)
    {
        if (count == 0)
            return default;
        if (linkedItem is { IsEtc: true, T3: ReturnScrolls, T4: ReturnScroll or ReverseReturn })
        {
            if (!alive)
                return new(UseKind.Refused, DeadCode);
            if (transportSelected)
                return new(UseKind.Refused, CartCode);
            if (pvpState == PkRules.Murderer)
                return new(UseKind.Refused, MurdererCode);
            return new(linkedItem.T4 == ReverseReturn ? UseKind.AskDestination : UseKind.Send);
        }
        return linkedItem is { IsEtc: true, T3: OtherScrolls, T4: Revival } && alive ? new(UseKind.Refused, AliveCode) : new(UseKind.Send);
    }

    /// <param name="mode">How a return scroll chooses its destination; 0 for other items.</param>
    /// <param name="point">The place picked on the map, if any.</param>
    public static Packet UseRequest(uint package, uint linked, byte mode, uint point)
    {
        var packet = new Packet(UseRequestOpcode);
        packet.WriteUInt32(package);
        packet.WriteUInt32(linked);
        if (mode != 0)
            packet.WriteUInt8(mode);
        if (mode == InventoryProtocol.MapPointMode && point != 0)
            packet.WriteUInt32(point);
        return packet;
    }

    public static int WindowHeight(int buttons) => buttons * 36 + 70;
    public static int FrameHeight(int buttons) => buttons * 34 + 15;
    public static int TileHeight(int buttons) => buttons * 20;
    public static int ButtonTop(int index) => 58 + index * 34;
}
