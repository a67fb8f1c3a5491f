using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The box that asks how many to split off a stack.</summary>
public static class DivideBoxRules
{
    public const string Layout = "ifmessagebox.txt", Section = "MsgBoxDivideCount", TitleKey = "UIIT_STT_INPUT_BOX", FirstCount = "1";
    public const int Width = 300, Height = 183, CreateWidth = 308, CreateHeight = 148;
    public const float OffsetX = -4, OffsetY = 17.5f;

    public static int Most(ZyrItem? item) => InventoryProtocol.SplitMost(item);

    /// <summary>The amount that the box shows as there.</summary>
    public static string Held(ZyrItem? item) => item == null || Most(item) < 1 ? "" :
        (InventoryProtocol.IsMagicCube(item) ? item.Amount : item.Stack).ToString(CultureInfo.InvariantCulture);

    /// <summary>What was typed, its digits alone.</summary>
    public static int Count(string? text, int most)
    {
        long count = 0;
        foreach (var letter in text ?? "")
            if (char.IsAsciiDigit(letter))
                count = Math.Min(count * 10 + letter - '0', Math.Max(most, 0));
        return (int)count;
    }

    public static Packet? Request(byte from, byte? freeSlot, ZyrItem? item, ZyrItem? target, int count) =>
        item != null && freeSlot is { } to && count is > 0 and <= ushort.MaxValue ? InventoryProtocol.SplitInto(from, to, item, target, (ushort)count) : null;
}
