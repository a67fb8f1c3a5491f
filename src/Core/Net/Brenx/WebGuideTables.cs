using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the server's own icons look like and do, and its pages, from the game's files.</summary>
public sealed class WebGuideTables
{
    public const string WebFile = RefObjectTable.TextDataDir + @"tavix\refwebinterfaces.txt";
    public const string GuidesFile = RefObjectTable.TextDataDir + @"tavix\refgameguides.txt";

    /// <summary>What tapping an icon does: tells the server, or opens one of the game's windows, a page by its address, or one by its number.</summary>
    public const int ActionProcedure = 1, ActionWindow = 2, ActionWebSite = 3, ActionWebInterface = 4;

    const int MaxRows = 2000, MaxPages = 256, MaxBytes = 1 << 20, Cells = 7;

    readonly Dictionary<int, string> pages = [];
    readonly Dictionary<int, GuideRow> guides = [];

    /// <param name="Picture">Empty for the usual one, as is the glow.</param>
    /// <param name="PeriodMs">How long the glow takes to come or go.</param>
    public sealed record GuideRow(string Picture, string Glow, int PeriodMs, int ActionType, string ActionData);

    /// <summary>Of a missing file, the table stays empty.</summary>
    public static WebGuideTables Parse(byte[]? web, byte[]? gameGuides)
    {
        var tables = new WebGuideTables();
        var served = Rows(web).Where(static row => ClientSettings.IsTrue(row[6].Trim()) && BrenxLinks.IsWebLink(row[5].Trim(), BrenxLinks.MaxWebLink));
        foreach (var row in served.Take(MaxPages))
            tables.pages.TryAdd(ItemPointsChat.Atoi(row[0]), row[5].Trim());
        foreach (var row in Rows(gameGuides))
            if (ItemPointsChat.Atoi(row[0]) is >= 0 and <= WebGuideProtocol.MaxGuideId and var id)
                tables.guides[id] = new(row[2].Trim(), row[3].Trim(), ItemPointsChat.Atoi(row[4]), ItemPointsChat.Atoi(row[5]), row[6].Trim());
        return tables;
    }

    /// <summary>The address of one of the server's pages; null for an unknown one.</summary>
    public string? Page(int id) => pages.GetValueOrDefault(id);

    public GuideRow? Guide(int id) => guides.GetValueOrDefault(id);

    static IEnumerable<string[]> Rows(byte[]? file) =>
        file is { Length: < MaxBytes } ? BrenxTitleText.Rows(file, MaxRows, Cells).Where(static row => row.Length == Cells) : [];
}
