using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets the player choose one name of a list: who shall lead the guild, or whom he votes for.</summary>
/// <param name="confirmed">Gets the chosen place in the list. Closes the window if it is done with it.</param>
sealed class GuildMasterListWindow(WindowContext context, GuildMasterListWindow.Kind kind, Action<int, GuildMasterListWindow.Entry> confirmed)
    : FramedBox(context, kind == Kind.Election ? "Guild master election" : "Guild master leave", kind == Kind.Election ? 274 : 249, 315)
{
    const int Rows = GuildKeeperProtocol.ListRows, RowPitch = 23, RowX = 18, RowY = 63, RowHeight = 24;

    public enum Kind { Leave, Election }

    public readonly record struct Entry(uint Id, string Name, int Votes);

    sealed record Row(UiRect Rect, PcCheck? Check, PcText? Name, PcText? Score);

    readonly List<Entry> entries = [];
    readonly Row[] rows = new Row[Rows];
    RowScroll scroll = null!;
    Button? ok;
    int chosen = -1;
    uint minutes;

    bool IsElection => kind == Kind.Election;

    // One of the layouts misspells its own name.
    string Prefix => IsElection ? "GDR_GUILDMASTER_ELECTION_" : "GDR_GUILDMASTER_LEVAE_";

    protected override bool Asks => true;

    protected override string LayoutFile => IsElection ? "ifguildmasterelection.txt" : "ifguildmasterleave.txt";
    protected override IReadOnlyList<string> Sections => ["Create", "ListWnd"];
    protected override string Title => IsElection
        ? Context.Say("UIIT_CTL_MRELEASE_PROGRESSWINDOW", "Participated in selection of leader")
        : Context.Say("UIIT_STT_MLEAVE_WINDOWS", "Leader transfer window");

    public void Open(IEnumerable<Entry> shown, uint minutesLeft)
    {
        entries.Clear();
        entries.AddRange(shown);
        (chosen, minutes) = (-1, minutesLeft);
        Open();
        if (IsOpen)
            scroll.ToStart();
    }

    /// <summary>Shows new votes. Who can be chosen stays, and where he stands.</summary>
    public void Update(IReadOnlyList<Entry> shown, uint minutesLeft)
    {
        if (!Stands)
            return;
        for (var i = 0; i < Math.Min(entries.Count, shown.Count); i++)
            entries[i] = shown[i];
        minutes = minutesLeft;
        Changed();
    }

    protected override void Built(PcWindow window)
    {
        ok = window.Use(Prefix + "BTN_OK", () =>
        {
            if (chosen >= 0 && chosen < entries.Count)
                confirmed(chosen, entries[chosen]);
        });
        window.Use(Prefix + "BTN_CANCEL", Close);
        scroll = new(window.Scroll(Prefix + "LIST_SCROLLMGR"), Rows, Changed);
        for (var i = 0; i < Rows; i++)
            rows[i] = MakeRow(window.Root, i);
    }

    protected override void Redraw(PcWindow window)
    {
        if (IsElection)
            window.SetText("GDR_GUILDMASTER_ELECTION_REMAIN_TIME", minutes.ToString(CultureInfo.InvariantCulture));
        scroll.Fit(entries.Count);
        for (var i = 0; i < Rows; i++)
        {
            var (row, at) = (rows[i], scroll.Top + i);
            row.Rect.Owner.ActiveSelf = at < entries.Count;
            if (at >= entries.Count)
                continue;
            PageKit.Set(row.Name, entries[at].Name);
            PageKit.Set(row.Score, entries[at].Votes.ToString(CultureInfo.InvariantCulture));
            row.Check?.SetWithoutNotify(at == chosen);
        }
        ok?.Interactable = chosen >= 0;
    }

    Row MakeRow(UiRect root, int i)
    {
        var (file, prefix, check) = IsElection
            ? ("ifguildmasterelectionslot.txt", "GDR_GUILDMASTER_ELECTION_SLOT_", "CB_VOTE")
            : ("ifguildmasterleaveslot.txt", "GDR_GUILDMASTER_LEAVE_SLOT_", "CB_SELECT");
        var view = Context.Build(root, file);
        view.Root.Owner.Name = $"Slot {i + 1}";
        PcLayoutBuilder.Place(view.Root, RowX, RowY + i * RowPitch, new Vector2(IsElection ? 221 : 196, RowHeight), Context.Scale);
        var box = PcCheck.Create(view[prefix + check], @"interface\ifcommon\com_checkbutton02_off.ddj", @"interface\ifcommon\com_checkbutton02_on.ddj", Context.Scale);
        box?.Changed += on => Tick(i, on);
        var (name, score) = (view.Text(prefix + "NAME"), IsElection ? view.Text(prefix + "SCORE") : null);
        name?.Alignment = Alignment.UpperCenter;
        score?.Alignment = Alignment.UpperRight;
        return new(view.Root, box, name, score);
    }

    void Tick(int row, bool on)
    {
        var at = scroll.Top + row;
        if (on && at < entries.Count)
            chosen = at;
        else if (chosen == at)
            chosen = -1;
        Changed();
    }
}
