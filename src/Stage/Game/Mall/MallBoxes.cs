using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>What the mall asks. About goods it asks one thing at a time.</summary>
public sealed class MallBoxes
{
    readonly ZyrMallFeature mall;
    readonly MallEnterBox enter;
    readonly MallBuyBox buy;
    readonly MallKeepBox keep;
    readonly MallDetailBox details;
    readonly MallAllBuyBox all;

    internal MallBoxes(ZyrMallFeature mall, WindowContext context)
    {
        this.mall = mall;
        (enter, buy, keep, details, all) = (new(mall, context), new(mall, context), new(mall, context), new(mall, context), new(mall, context));
    }

    /// <summary>One about goods is open.</summary>
    public bool IsOpen => buy.IsOpen || keep.IsOpen || details.IsOpen || all.IsOpen;

    /// <summary>Asks whether to enter the mall.</summary>
    public void AskEnter(Action yes) => enter.Ask(yes);

    /// <summary>Asks how many of a good to buy.</summary>
    public void ConfirmBuy(MallGood good)
    {
        if (!IsOpen && !mall.IsDealing)
            buy.Ask(good);
    }

    /// <summary>Asks whether to put a good into the basket.</summary>
    public void AskReserve(MallGood good)
    {
        if (!IsOpen)
            keep.Ask(good, isRemoved: false);
    }

    /// <summary>Asks whether to take a good out of the basket.</summary>
    public void AskDelete(MallGood good)
    {
        if (!IsOpen)
            keep.Ask(good, isRemoved: true);
    }

    /// <summary>Shows what a bundle holds.</summary>
    public void DetailInfo(MallGood good)
    {
        if (!IsOpen && !mall.IsDealing && good.Package.IsBundle)
            details.Explain(good);
    }

    /// <summary>Asks whether to buy several goods, one of each.</summary>
    /// <param name="isBasket">They stand in the basket; else the player tries them on.</param>
    public void AllBuy(IReadOnlyList<MallGood> goods, bool isBasket)
    {
        if (!IsOpen && goods.Count > 0)
            all.Ask(goods, isBasket);
    }

    public void CloseAll()
    {
        foreach (MallBox box in new MallBox[] { enter, buy, keep, details, all })
            box.Close();
    }
}
