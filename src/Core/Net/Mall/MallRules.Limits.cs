namespace ZyrMobile.Net;

public static partial class MallRules
{
    /// <summary>Goods that the basket holds.</summary>
    public const int MostInBasket = 200;

    /// <summary>The most of a thing in one purchase that doesn't stack.</summary>
    const int MostAtOnce = 5;
}
