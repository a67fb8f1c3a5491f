using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows the picked items once more before the player takes them for good.</summary>
sealed class QuestRewardConfirm(WindowContext context, TradeUi ui, Action confirmed) : GameWindow(context)
{
    const string ControlFile = "corfim.2dt";
    const int FirstSlot = 26, Slots = 5, Yes = 7, No = 8, Unused = 204;

    /// <summary>Those of the control file.</summary>
    readonly List<PcSlot> slots = [];

    /// <summary>Smaller ones in the same row, while there are more things than the file has places for.</summary>
    UiRect? crowd;
    TradeTooltip tooltip = null!;

    protected override bool Asks => true;

    /// <summary>False when it can't be shown.</summary>
    /// <param name="above">The window that asks.</param>
    public bool Ask(QuestRewardChoice choice, UiRect above)
    {
        Open();
        if (!IsOpen)
            return false;
        var places = PlacesFor(choice.PickedRows.Count);
        for (var i = 0; i < places.Count; i++)
        {
            var item = i < choice.PickedRows.Count ? ZyrQuestRewardWindow.ItemOf(choice.Items[choice.PickedRows[i]]) : null;
            places[i].Set(item, TradeUi.ShowsCount(item));
            places[i].Mark = TradeUi.MarkOf(item);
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
        crowd = null;
        tooltip = new(window.Root, Context.Scale) { ClosesOnTouchAway = true };
        for (var i = 0; i < Slots; i++)
            if (window[$"#{FirstSlot + i}"] is { } place)
            {
                slots.Add(new(place, (byte)i, null, Context.Scale, Explain) { BadgeLock = AlchemyData.BadgeLock });
                ui.ExplainAtRest(slots[^1], tooltip, Context.Scale);
            }
        CommunityUi.Show(window.Find($"#{Unused}"), false);
        window.Use($"#{Yes}", Confirm);
        window.Use($"#{No}", Close);
    }

    protected override void Closed() => tooltip.Hide();

    List<PcSlot> PlacesFor(int count)
    {
        crowd?.Owner.Destroy();
        crowd = null;
        foreach (var slot in slots)
            CommunityUi.Show(slot.Rect, count <= slots.Count);
        if (count <= slots.Count || slots.Count == 0)
            return slots;

        var (first, last) = (slots[0].Rect, slots[^1].Rect);
        var (height, width) = (first.Size.Y, last.AnchoredPosition.X + last.Size.X - first.AnchoredPosition.X);
        var side = height;
        while (PerRow() * (int)(height / side) < count)
            side--;
        crowd = ZyrUi.Rect(first.ParentRect!, "Picked");
        crowd.Hang(new(0, 1), first.AnchoredPosition, new(width, height));
        var (places, scale) = (new List<PcSlot>(), Context.Scale * side / height);
        for (var i = 0; i < count; i++)
        {
            var place = ZyrUi.Rect(crowd, $"Picked {i}");
            place.Hang(new(0, 1), new(i % PerRow() * side, -(i / PerRow() * side)), new(side));
            places.Add(new(place, (byte)i, null, scale, Explain));
            ui.ExplainAtRest(places[^1], tooltip, Context.Scale);
        }
        return places;

        int PerRow() => (int)(width / side);
    }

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
