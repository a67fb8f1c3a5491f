using ZyrMobile.Stage.Game.Trade;

namespace ZyrMobile.Stage.Game.Market;

/// <summary>Explains the item of one line of goods at a time.</summary>
sealed class GoodsTip(TradeTooltip tooltip)
{
    GoodsRow? explained;

    /// <summary>Also explains the line's item while a mouse rests on it.</summary>
    public void Join(GoodsRow row)
    {
        if (row.Slot != null)
            row.Ui.ExplainAtRest(row.Slot, tooltip, row.Ui.Scale, around: row.Rect);
    }

    /// <summary>The line was tapped: a second tap closes the explanation.</summary>
    public void Toggle(GoodsRow? row) => Show(explained == row && tooltip.IsOpen ? null : row);

    public void Show(GoodsRow? row)
    {
        explained = row?.Item == null ? null : row;
        if (explained == null)
            tooltip.Hide();
        else
            Explain(explained);
    }

    /// <summary>The lines were written anew; details may have come.</summary>
    public void Refresh()
    {
        if (explained is { Item: null })
            Show(null);
        else if (explained != null && tooltip.IsOpen)
            Explain(explained);
    }

    /// <summary>Beside the picture. A press elsewhere on the line leaves that open: the tap closes it.</summary>
    void Explain(GoodsRow row)
    {
        tooltip.Show(row.ItemPicture, row.Ui.TooltipText(row.Item!));
        tooltip.KeepOpenOn(row.Rect);
    }
}
