using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Community;

/// <summary>Chooses who of the guild or its union gets a letter.</summary>
sealed class MultiLetterPanel
{
    const int Header = 71, SelectAll = 115, Bar = 117, Check = 75, Race = 76, NameLabel = 341;
    const int Left = 17, Top = 32; // desktop pixels

    readonly UiRect? root;
    readonly ZyrCommunityFeature feature;
    readonly PcText? header;
    readonly SlotList<Entry>? rows;
    readonly List<Entry> shown = [];

    /// <summary>The next letter goes to those who are chosen, also while nobody sees them.</summary>
    bool counts;

    public MultiLetterPanel(UiRect? root, ZyrCommunityFeature feature, float scale)
    {
        (this.root, this.feature) = (root, feature);
        if (root == null)
            return;
        root.Hang(new(0, 1), HudKit.Snap(new(Left * scale, -Top * scale)), root.Size);
        root.Owner.Index = int.MaxValue;
        var bar = CommunityUi.Child(root, Header);
        CommunityUi.Bar(bar, @"interface\ifcommon\com_bar02", scale);
        header = CommunityUi.Label(bar, Alignment.MiddleCenter);
        CommunityUi.Get<Button>(CommunityUi.Child(root, SelectAll))?.Clicked += () =>
        {
            List.ToggleAll();
            Fill();
        };
        rows = new(root, "CNIFMultiLetterSlot", CommunityUi.Get<PcScrollBar>(CommunityUi.Child(root, Bar)), scale, null, Fill);
        foreach (var row in rows.Rows)
            CommunityUi.Get<PcCheck>(row.Part(Check))?.Changed += on =>
            {
                if (row.Thing is { } entry)
                    List.SetChecked(entry.Id, on);
            };
        Hide();
    }

    public MultiLetterList List { get; } = new();
    public bool HasChosen => counts && List.Receivers(Guild).Count > 0;

    Guild Guild => feature.Guild;

    public void Open(MultiLetter.Mode mode)
    {
        counts = true;
        List.Fill(Guild, mode);
        header?.Text = mode == MultiLetter.Mode.Union
            ? feature.Text("UIIT_STT_GUILD_RESPECT_ALLY_NAME", "Name of the allied guild")
            : feature.Text("UIIT_MSG_LETTERERR_GUILD", "Guild member");
        CommunityUi.Show(root, true);
        Fill();
    }

    public void Hide() => CommunityUi.Show(root, false);

    public void Forget()
    {
        counts = false;
        Hide();
    }

    void Fill()
    {
        shown.Clear();
        foreach (var (id, isChecked) in List.Entries)
            shown.Add(new(id, isChecked));
        rows?.Draw(shown, null, (row, entry) =>
        {
            var member = List.Mode == MultiLetter.Mode.Guild ? Guild.Find(entry.Id) : null;
            row.Label(NameLabel)?.Text = (List.Mode == MultiLetter.Mode.Guild ? member?.Name : Guild.FindUnionGuild(entry.Id)?.Name) ?? "";
            CommunityUi.SetPicture(row.Part(Race), member == null ? null : feature.RaceIcon(member.RefObjId));
            CommunityUi.Get<PcCheck>(row.Part(Check))?.SetWithoutNotify(entry.Checked);
        });
    }

    sealed record Entry(uint Id, bool Checked);
}
