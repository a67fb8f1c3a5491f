using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Formats;
using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>Asks for amounts of gold, prices of a stall and whether to sell a pet. Whoever asks sends the request.</summary>
public sealed class MoneyBox
{
    public MoneyBox(UiRect parent, InterfaceRegistry layouts, Func<string, string?> text, float scale)
    {
    }

    public bool IsOpen { get; private set; }
    public MoneyBoxKind Kind { get; private set; }

    /// <param name="held">What there is.</param>
    /// <param name="ok">Gets the amount, never 0.</param>
    /// <param name="most">In place of the kind's own limit.</param>
    public void OpenMoney(MoneyBoxKind kind, ulong held, Action<ulong> ok, ulong? most = null) => Kind = kind;

    /// <param name="countLeastOne">Raises a count of 0.</param>
    /// <param name="ok">Gets count and price, never a count of 0.</param>
    public void OpenStall(
        MoneyBoxKind kind, ZyrItem? item, string? name, int count, int countMost, bool countLeastOne, ulong price, ulong priceMost,
        Action<int, ulong> ok) => Kind = kind;

    /// <summary>Asks before a pet is sold.</summary>
    public void OpenCos(string? icon, string? name, string price, Action ok) => Kind = MoneyBoxKind.Drop;

    public void Close() => IsOpen = false;
}
