using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets a guild apply for the next war, at the official of some fortresses.</summary>
sealed class FortressWarApplyWindow(WindowContext context, ZyrFortressFeature feature) : FortressWindowBase(context, feature, "Fortress war application", 451, 474)
{
    const int Rows = 8, RowX = 26, RowY = 183, RowPitch = 32, RowWidth = 397, BarHeight = 33;
    const string Prefix = "GDR_FORTRESS_WAR_APPLY_", Info = Prefix + "FORTRESS_INFO_SLOT_", Slot = Prefix + "SLOT_";
    const string NameButton = Info + "FORTRESSNAME_BUTTON", GuildButton = Info + "OCCUPYGUILD_BUTTON", ApplyButton = Info + "APPLY_BUTTON";

    readonly List<FortressRow> fortresses = [];
    readonly Row[] rows = new Row[Rows];

    // The next tap on a column's head sorts from its first letter on, or from its last.
    readonly bool[] descending = new bool[2];
    RowScroll scroll = null!;
    FortressAnswer schedule = new(), application = new();
    uint npc;

    /// <summary>Only a list that nobody has sorted has empty bars below it.</summary>
    bool isSorted;

    sealed record Row(UiRect Bar, UiRect Content, PcText? Name, PcText? Guild, Button? Apply);

    protected override string LayoutFile => "iffortresswarapplywnd.txt";
    protected override IReadOnlyList<string> Sections => ["Create", "FortressInfoSolt"]; // as the layout writes it
    protected override string Title => Context.Say("UIIT_PAG_FORT_OFFICIAL_WARAPPLY", "Application for the war");
    protected override long Revision => Feature.Fortresses?.Revision ?? 0;

    public void Show(uint official, FortressAnswer told)
    {
        application = told;
        if (told.Kind == FortressNpc.KindWarInfo)
        {
            (npc, schedule) = (official, told);
            var code = Context.Data?.GetObject(Feature.Services.Find(official)?.RefObjId ?? 0)?.CodeName;
            isSorted = false;
            fortresses.Clear();
            fortresses.AddRange(Feature.Data.Fortresses.Where(row => row.OfficialCode == code));
            Open();
            if (IsOpen)
                scroll.ToStart();
        }
        Changed();
    }

    protected override void Built(PcWindow window)
    {
        // The layout has this one beside its column.
        PcLayoutBuilder.Move(window[GuildButton], 172, 161, 140, 24, Context.Scale);
        foreach (var head in (string[])[NameButton, GuildButton, ApplyButton])
            HudKit.Shade(window.Text(head));
        for (var i = 0; i < Rows; i++)
            rows[i] = MakeRow(window, i);
        scroll = RowScroll.InPlaceOf(Info + "SCROLLMGR", window, Context, RowX, RowY, RowWidth, 257, Rows, Changed);
        SortBy(0, NameButton, "UIIT_MSG_TP_FORT_WARAPPLY_FORTRESS", NameOf);
        SortBy(1, GuildButton, "UIIT_MSG_TP_FORT_WARAPPLY_GUILD", row => Feature.OwnerOf(row.Id));
        Explain(window, ApplyButton, "UIIT_MSG_TP_FORT_WARAPPLY_APPLICATION");
        Explain(window, Prefix + "G_FRAME", "UIIT_MSG_TP_FORT_WARAPPLY_INFO");

        void SortBy(int column, string head, string about, Func<FortressRow, string> text)
        {
            Explain(window, head, about);
            window.Use(head, () =>
            {
                var sorted = fortresses.OrderBy(static row => row.Id).OrderBy(text, StringComparer.Ordinal).ToList();
                if (descending[column])
                    sorted.Reverse();
                descending[column] = !descending[column];
                fortresses.Clear();
                fortresses.AddRange(sorted);
                isSorted = true;
                Changed();
            });
        }
    }

    protected override void Redraw(PcWindow window)
    {
        PageKit.Set(window.Text(Prefix + "WARDATE_STA"), FortressText.Period("UIIT_STT_FORT_OFFICAL_TEXT1", schedule.Time0, schedule.Time1, Context.Text));
        PageKit.Set(window.Text(Prefix + "APPLYDATE_STA"), FortressText.Period("UIIT_STT_FORT_OFFICAL_TEXT2", schedule.Time2, schedule.Time3, Context.Text));
        scroll.Fit(fortresses.Count);
        for (var i = 0; i < Rows; i++)
        {
            var at = scroll.Top + i;
            rows[i].Bar.Owner.ActiveSelf = at < fortresses.Count || !isSorted;
            rows[i].Content.Owner.ActiveSelf = at < fortresses.Count;
            if (at < fortresses.Count)
                Fill(rows[i], fortresses[at]);
        }
    }

    string NameOf(FortressRow fortress) => Context.Text(fortress.NameKey) ?? "";

    (FortressApplication Kind, bool Allowed) Offer(uint fortress)
    {
        var (owner, mine) = (Feature.OwnerOf(fortress), Feature.MyGuildName);
        return FortressApplications.Of(fortress, application, owner, mine, Feature.InMyUnion(owner), Feature.Fortresses?.FortressOfGuild(mine) is > 0);
    }

    Row MakeRow(PcWindow window, int i)
    {
        var bar = PcLayoutBuilder.Place(window.Root, $"Fortress {i + 1}", RowX, RowY + i * RowPitch, RowWidth, BarHeight, Context.Scale);
        PageKit.Show(PageKit.Picture(bar, "Bar"), @"interface\guild\gil_bar02_deselect.ddj");
        var view = Context.BuildPart(bar, "iffortresswarapplywndslot.txt");
        var apply = view.Use(Slot + "OCCUPYAPPLY_BUTTON", () => Ask(fortresses[scroll.Top + i]));
        return new(bar, view.Root, view.Text(Slot + "FORTRESS_NAME_DATA_STA"), view.Text(Slot + "GUILD_NAME_DATA_STA"), apply);
    }

    void Fill(Row row, FortressRow fortress)
    {
        PageKit.Set(row.Name, NameOf(fortress));
        PageKit.Set(row.Guild, Feature.OwnerOf(fortress.Id));
        if (row.Apply == null)
            return;
        var (kind, allowed) = Offer(fortress.Id);
        row.Apply.Interactable = allowed;
        ZyrUi.SetLabel(row.Apply, Context.Say(kind.LabelKey(), kind.LabelKey()));
    }

    void Ask(FortressRow fortress)
    {
        var kind = Offer(fortress.Id).Kind;
        var request = kind.Request(npc, fortress.Id);
        Feature.Boxes?.Confirm(FortressText.Format(Feature.Marked(kind.QuestionKey()), NameOf(fortress), fortress.ApplyCost), () => Feature.Send(request));
    }
}
