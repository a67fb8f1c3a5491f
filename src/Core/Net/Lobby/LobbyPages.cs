using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>The pages on which the characters of an account are shown.</summary>
public static partial class LobbyPages
{
    /// <summary>Characters on a page. The layout has a name-change label for each.</summary>
    public const int PageSize = 4;

    /// <summary>Control ids of the selection's layout.</summary>
    public const int PageLabelId = 50, PreviousId = 45, NextId = 46;
    public static readonly IReadOnlyList<int> ChangeLabelIds = [47, 48, 49, 51];

    /// <summary>The server puts it into a name that must change.</summary>
    const char ChangeMark = '@';

    public static int PageCount(int count) => (Byte(count) + PageSize - 1) / PageSize;

    public static bool ShowsPrevious(int page) => page != 0;
    public static bool ShowsNext(int page, int pages) => page + 1 < pages;
    public static bool ShowsPageText(int count) => count > PageSize;

    public static string PageText(int page, int pages) => string.Create(CultureInfo.InvariantCulture, $"[ {page + 1} / {pages} ]");

    public static bool ShowsChangeLabel(string? name) => name?.Contains(ChangeMark) ?? false;

    /// <summary>How many name-change labels a page has places for.</summary>
    public static int PlacedLabels(int page, int count)
    {
        var last = PageCount(count) - 1;
        return page < last ? PageSize : Byte(count) - PageSize * Math.Max(last, 0);
    }

    public static int Previous(int page) => page < 1 ? 0 : Byte(page) - 1;

    public static int Next(int page, int pages) => (byte)Math.Min(Math.Max(page, 0) + 1, pages - 1);

    static int Byte(int value) => Math.Clamp(value, 0, byte.MaxValue);
}
