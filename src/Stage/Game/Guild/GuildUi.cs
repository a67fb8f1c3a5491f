using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What the pages about guilds, their unions and wars share.</summary>
static partial class GuildUi
{
    /// <summary>Mark of the people that a character belongs to; null for one that isn't known.</summary>
    public static string? RaceIcon(GameData? data, uint model) => RaceSigns.Small(data?.GetObject(model)?.Country);

    /// <summary>The rows of a list, from top to bottom, each on its bar.</summary>
    /// <param name="tapped">Gets the row's number.</param>
    public static UiRect[] Rows(UiRect? page, string kind, float scale, Action<int>? tapped = null)
    {
        var rows = CommunityUi.ChildrenOfClass(page, kind).ToArray();
        for (var i = 0; i < rows.Length; i++)
        {
            var row = i;
            CommunityUi.Bar(rows[i], CommunityUi.BarNormal, scale);
            if (tapped != null)
                PageKit.Tap(rows[i], () => tapped(row));
        }
        return rows;
    }

    /// <summary>What players typed stands there as they typed it.</summary>
    public static PcText? Label(UiRect? page, int id, Alignment alignment) => CommunityUi.Label(CommunityUi.Control(page, id), alignment);

    public static void Write(PcText? label, string? text, Vector4 color)
    {
        PageKit.Set(label, text);
        if (label != null && label.Color != color)
            label.Color = color;
    }

    /// <summary>Gives a button that a layout has something to do.</summary>
    public static Button? Button(UiRect? page, int id, Action clicked)
    {
        var button = CommunityUi.Get<Button>(CommunityUi.Control(page, id));
        button?.Clicked += clicked;
        return button;
    }

    public static PcScrollBar? Scroll(UiRect? page, int id) => CommunityUi.Get<PcScrollBar>(CommunityUi.Control(page, id));

    public static void Show(IEnumerable<UiRect?> controls, bool on)
    {
        foreach (var control in controls)
            CommunityUi.Show(control, on);
    }
}
