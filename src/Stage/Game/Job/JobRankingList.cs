using System.Globalization;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A ranking of the league, ten places on a page.</summary>
/// <param name="prefix">What the names of the layout's controls begin with.</param>
/// <param name="slotFile">The layout of a place.</param>
abstract class JobRankingList(WindowContext context, string name, int height, string prefix, string slotFile) : FramedBox(context, name, 388, height)
{
    readonly List<PcWindow> slots = [];
    PcSpin? spin;

    protected byte Job { get; private set; }
    protected JobRankRow[] Rows { get; private set; } = [];
    protected override bool HasClose => true;

    /// <summary>Shows a ranking. One that the player is reading stays.</summary>
    public void Open(byte job, JobRankRow[] rows)
    {
        if (IsOpen)
            return;
        (Job, Rows) = (job, rows);
        Open();
        spin?.SetValueWithoutNotify(0);
        spin?.SetRange(0, JobProtocol.RankPages(rows.Length) - 1);
    }

    protected override void Built(PcWindow window)
    {
        slots.Clear();
        for (var i = 1; i <= JobProtocol.RankRowsPerPage; i++)
            if (window[$"{prefix}STA_SLOT_{i:00}"] is { } place)
            {
                // Places of some layouts hold an empty row already.
                foreach (var part in place.Owner.Children.ToArray())
                    part.Destroy();
                CommunityUi.Bar(place, CommunityUi.BarNormal, Context.Scale);
                slots.Add(Context.BuildPart(place, slotFile));
            }
        spin = window.Spin(prefix + "SPIN_CTRL");
        spin?.ValueChanged += _ => Changed();
    }

    protected override void Redraw(PcWindow window)
    {
        PageKit.Set(window.Text("Title"), Heading);
        for (var i = 0; i < slots.Count; i++)
        {
            var at = (spin?.Value ?? 0) * JobProtocol.RankRowsPerPage + i;
            JobRankRow? row = at < Rows.Length ? Rows[at] : null;
            Write(slots[i], "RANK", Digits(row?.Rank));
            Write(slots[i], "ALIAS", row?.Name);
            Write(slots[i], "GRADE", Digits(row?.Level));
            Fill(slots[i], row);
        }
    }

    protected abstract string Heading { get; }

    /// <summary>Writes what only this ranking tells of a place; null for an empty one.</summary>
    protected abstract void Fill(PcWindow slot, JobRankRow? row);

    protected void Write(PcWindow window, string control, string? text) => PageKit.Set(window.Text(prefix + control), text);
    protected static string Digits(byte? number) => number?.ToString(CultureInfo.InvariantCulture) ?? "";
}
