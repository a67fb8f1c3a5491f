using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows the picked items once more before the player takes them for good.</summary>
sealed class QuestRewardConfirm(WindowContext context, TradeUi ui, Action confirmed) : GameWindow(context)
{
    const string ControlFile = "corfim.2dt";
    const int FirstSlot = 26, Slots = 5, Yes = 7, No = 8, Unused = 204;

    readonly List<PcSlot> slots = [];
    TradeTooltip tooltip = null!;

    protected override bool Asks => true;

    /// <summary>False when it can't be shown.</summary>
    /// <param name="above">The window that asks.</param>
    public bool Ask(QuestRewardChoice choice, UiRect above)
    {
        Open();
        if (!IsOpen)
            return false;
        for (var i = 0; i < slots.Count; i++)
        {
            var item = i < choice.PickedRows.Count ? ZyrQuestRewardWindow.ItemOf(choice.Items[choice.PickedRows[i]]) : null;
            slots[i].ResetBadgeLock();
            slots[i].Set(item, TradeUi.ShowsCount(item));
            slots[i].Mark = TradeUi.MarkOf(item);
        }
        PcWindowPlace.Centre(Window!.Root);
        var parent = Window.Root.ParentRect!;
        Window.Root.AnchoredPosition += above.AreaIn(parent).Center - Window.Root.AreaIn(parent).Center;
        PcWindowPlace.KeepInside(Window.Root);
        return true;
    }

    protected override PcWindow Build() => CommunityUi.Build(Context, ControlFile, null, "Confirmation window");

    protected override void Built(PcWindow window)
    {
        slots.Clear();
        tooltip = new(window.Root, Context.Scale) { ClosesOnTouchAway = true };
        for (var i = 0; i < Slots; i++)
            if (window[$"#{FirstSlot + i}"] is { } place)
                slots.Add(new(place, (byte)i, null, Context.Scale, Explain) { BadgeLock = AlchemyData.BadgeLock });
        CommunityUi.Show(window.Find($"#{Unused}"), false);
        window.Use($"#{Yes}", Confirm);
        window.Use($"#{No}", Close);
    }

    protected override void Closed() => tooltip.Hide();

    void Confirm()
    {
        Close();
        confirmed();
    }

    void Explain(PcSlot slot)
    {
        if (slot.Item is { } item && !(tooltip.IsOpen && tooltip.ShownFor == slot.Rect))
            tooltip.Show(slot.Rect, ui.TooltipText(item));
        else
            tooltip.Hide();
    }
}
