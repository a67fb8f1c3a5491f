using System.Globalization;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Market;

/// <summary>A line of a list of goods for sale.</summary>
class GoodsRow
{
    static readonly Vector4 unrepairable = new(1, 74 / 255f, 74 / 255f, 1);

    readonly Controls controls;

    public GoodsRow(UiRect rect, TradeUi ui, Controls controls, Action tapped)
    {
        (Rect, Ui, this.controls) = (rect, ui, controls);
        var touched = ZyrUi.Touchable(rect);
        (rect.Owner.Get<Button>() ?? rect.Owner.Add<Button>(button => (button.Target, button.Transition) = (touched, Transition.None))).Clicked += tapped;
        if (CommunityUi.Child(rect, controls.Icon) is { } icon)
            Slot = new(icon, 0, null, ui.Scale, _ => tapped());
        Clear();
    }

    /// <summary>The numbers of a line's parts.</summary>
    public readonly record struct Controls(int Bar, int Number, int Level, int Name, int Count, int Price, int Icon);

    public ZyrItem? Item { get; private set; }

    protected internal UiRect Rect { get; }
    protected internal TradeUi Ui { get; }

    internal PcSlot? Slot { get; }

    /// <summary>Its item's picture.</summary>
    internal UiRect ItemPicture => Slot?.Rect ?? Rect;

    public bool Contains(Vector2 screen) => Rect.Contains(screen);

    public virtual void Clear()
    {
        foreach (var cell in new[] { controls.Number, controls.Level, controls.Name, controls.Count, controls.Price })
            Write(cell, "");
        Item = null;
        Slot?.Set(null, false);
        Mark(picked: false);
    }

    /// <param name="number">0 for none, like the level.</param>
    public void Show(ZyrItem? item, int number, int level, uint count, ulong price, bool picked)
    {
        Item = item;
        Slot?.Set(item, false);
        Write(controls.Number, number == 0 ? "" : Digits(number));
        Write(controls.Level, number == 0 ? "" : Digits(level));
        Write(controls.Name, item?.Ref == null ? "" : Ui.ItemName(item), StoreRules.IsRepairable(item, TradeUi.TooltipData.Options) ? Vector4.One : unrepairable);
        Write(controls.Count, Digits(count));
        Write(controls.Price, GoldText.Format(price), HudKit.Argb(GoldText.Color(price)));
        Mark(picked);
    }

    protected void Write(int cell, string text, Vector4? color = null) => CommunityUi.Write(CommunityUi.Child(Rect, cell), text, color);

    static string Digits(long number) => number.ToString(CultureInfo.InvariantCulture);

    void Mark(bool picked) => CommunityUi.Bar(CommunityUi.Child(Rect, controls.Bar), picked ? CommunityUi.BarSelected : CommunityUi.BarNormal, Ui.Scale);
}
