using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>A tooltip above all windows, with buttons for what can be done. Each window has its own.</summary>
public sealed class TradeTooltip
{
    public TradeTooltip(UiRect window, float scale)
    {
    }

    public bool IsOpen => ShownFor is { Owner.Gone: false };

    /// <summary>The slot that it explains.</summary>
    public UiRect? ShownFor { get; private set; }

    /// <summary>Closes when the player presses elsewhere.</summary>
    public bool ClosesOnTouchAway { get; set; }

    /// <summary>Explains what is beside a slot.</summary>
    /// <param name="actions">Up to four buttons.</param>
    public void Show(UiRect? slot, string? richText, params ReadOnlySpan<(string? Label, Action? Run)> actions)
    {
    }

    /// <param name="side">Stands beside the first, for the item to compare with.</param>
    public void ShowItem(UiRect? slot, IReadOnlyList<TooltipLine>? main, IReadOnlyList<TooltipLine>? side)
    {
    }

    public void ShowHelp(UiRect? at, string? richText)
    {
    }

    public void Hide() => ShownFor = null;

    /// <summary>Presses on this control don't close it.</summary>
    public void KeepOpenOn(UiRect? keep)
    {
    }
}
