using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Where things stand in the box that explains a package of several items. Desktop pixels.</summary>
public static class MallDetailInfo
{
    public const int Width = 375, Height = 355;
    public const int ViewX = 12, ViewY = 42, ViewWidth = 347, ViewHeight = 263;
    public const int IconColumn = 62, IconAreaWidth = 53, IconSize = 45;
    public const int NameColumnWidth = 280, FrameWidth = 263;
    // A name stands beside its picture.
    public const int RowWidth = 259, RowHeight = 22, RowStep = IconSize;
    public const int DescriptionGap = 10, DescriptionHeight = 120;
    public const string FrameDdj = @"interface\mall\mall_sub_frame.ddj";

    const int LeastPriceY = 72, FrameEdge = 31;

    public static int NameRowY(int index) => RowStep * Math.Max(0, index);
    public static int PriceRowY(int items) => Math.Max(LeastPriceY, RowStep * items);
    public static int FrameHeightFor(int items) => PriceRowY(items) + FrameEdge;
    public static int DescriptionY(int items) => PriceRowY(items) + DescriptionGap;
    public static int IconY(int index) => IconSize * Math.Max(0, index);

    public static string PriceText(MallPackage? package, string? unit) => GameTextFormat.Fill("%I64d %s  ", [package?.Mirel ?? 0, unit ?? ""]);

    /// <summary>None: the tooltip has the description.</summary>
    public static string? DescriptionKey(MallPackage? package) => null;
}
