using System.Globalization;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The academies by their honour, ten on a page.</summary>
sealed class ZyrHonorRankingWindow(WindowContext context) : FramedBox(context, "Honor ranking", 512, 386)
{
    const string SlotFile = "ifapprenticeshiphonorslot.txt";

    sealed record Row(UiRect? Picture, PcText? Rank, PcText? Name, PcText? Level, PcText? Graduates, PcText? Guild);

    readonly List<HonorRank> list = [];
    readonly List<Row> rows = [];
    PcSpin? spin;
    int page;

    protected override string LayoutFile => "ifapprenticeshiphonorranking.txt";
    protected override string CannotShow => "The honor ranking cannot be shown";
    protected override IReadOnlyList<string> Sections => ["Create", "RankingListBtn", "RankingSlotList"];
    protected override string Title => Context.Say("UIIT_STT_TC_HONOR_RANKING", "Honor Rank");
    protected override bool HasClose => true;

    /// <summary>Shows new rows, also while it is open.</summary>
    public void Open(IEnumerable<HonorRank> ranking)
    {
        list.Clear();
        list.AddRange(ranking);
        page = 0;
        if (IsOpen)
            Changed();
        else
            Open();
        spin?.SetValueWithoutNotify(0);
        spin?.SetRange(0, AcademyKeeperProtocol.Pages(list.Count) - 1);
    }

    protected override void Built(PcWindow window)
    {
        for (var i = 1; i <= AcademyKeeperProtocol.RowsPerPage; i++)
            if (window[$"GDR_APPRENTICESHIP_SLOTLIST_SLOT_{i:00}"] is { } place)
            {
                place.Owner.ActiveSelf = true;
                // Some layouts have the row's parts there already.
                foreach (var part in place.Owner.Children)
                    part.ActiveSelf = false;
                CommunityUi.Bar(place, CommunityUi.BarNormal, Context.Scale);
                var slot = Context.BuildPart(place, SlotFile);
                rows.Add(new(slot["GDR_APPRENTICESHIPHONOR_SLOT_CLASS"], Label("RANK", Alignment.UpperCenter), Label("NAME"), Label("LEVEL"), Label("GRADUATION"), Label("GUILD")));

                PcText? Label(string part, Alignment at = Alignment.UpperLeft) => CommunityUi.Label(slot["GDR_APPRENTICESHIPHONOR_SLOT_" + part], at);
            }
        spin = window.Spin("GDR_APPRENTICESHIP_SPIN_CTRL");
        spin?.ValueChanged += shown =>
        {
            page = shown;
            Changed();
        };
        window.Use("GDR_APPRENTICESHIP_CONFIRM_BTN", Close);
    }

    protected override void Redraw(PcWindow window)
    {
        for (var i = 0; i < rows.Count; i++)
        {
            var (row, at) = (rows[i], page * AcademyKeeperProtocol.RowsPerPage + i);
            var shown = at < list.Count ? list[at] : null;
            PageKit.Set(row.Rank, shown?.Rank.ToString(CultureInfo.InvariantCulture) ?? "");
            PageKit.Set(row.Name, shown?.Guardian ?? "");
            PageKit.Set(row.Level, shown == null ? "" : AcademyKeeperProtocol.LevelText(shown, Context.Say("UIIT_STT_LEVEL_LV", "Lv")));
            PageKit.Set(row.Graduates, shown?.Graduates.ToString(CultureInfo.InvariantCulture) ?? "");
            PageKit.Set(row.Guild, shown == null ? "" : shown.Guild.Length > 0 ? shown.Guild : Context.Say("UIIT_STT_NO_GUILD", "<No guild>"));
            CommunityUi.SetPicture(row.Picture, shown == null ? null : AcademyKeeperProtocol.HonorPicture(shown.HonorLevel));
        }
    }
}
