using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>The game's switches, on four pages of their own.</summary>
sealed class GamePage : OptionPage
{
    const string TabOff = @"interface\option\opt_game_tab_off.ddj";
    const int Pages = 4;

    /// <summary>
    /// Kept in the file without any effect: system lines are folded away beside them, actions have no shortcuts to switch off, and both
    /// mouse buttons turn the view.
    /// </summary>
    static readonly int[] idle =
    [
        (int)OptionSet.GameIndex.SystemUiAutohide, (int)OptionSet.GameIndex.ActionShortcut,
        (int)OptionSet.GameIndex.CameraRotation1, (int)OptionSet.GameIndex.CameraRotation2,
    ];

    static readonly (string Key, int Index)[][] switches =
        [.. Enumerable.Range(0, Pages).Select(static page => OptionSet.GamePageRows(page, ZyrPlatform.IsDesktop).Where(static row => !idle.Contains(row.Index)).ToArray())];

    readonly UiRect?[] tabs;
    readonly OptionRows rows;
    readonly PcCheck?[] checks;
    int page;

    public GamePage(OptionWindow window, UiRect root) : base(window, root)
    {
        tabs = Tabs(Open, 103, 194, 195, 196);
        rows = new(Part(104), "CNIFGameOptionSlot", Part(546), Fill);
        checks = new PcCheck?[rows.Slots.Count];
        for (var i = 0; i < checks.Length; i++)
        {
            var slot = i;
            checks[i] = Check(CommunityUi.Control(rows.Slots[i], 201), on =>
            {
                var index = Switches[rows.EntryOf(slot)].Index;
                if (index == OptionSet.BeginnerMark)
                    Window.ShowsBeginner = on;
                else
                    Edited[(OptionSet.GameIndex)index] = on;
            });
        }
    }

    IReadOnlyList<(string Key, int Index)> Switches => switches[page];

    public override void Reset()
    {
        page = 0;
        rows.Reset();
    }

    public override void Copy(OptionSet from, OptionSet to)
    {
        var windowed = to.Windowed;
        from.Game.CopyTo(to.Game, 0);
        to.Windowed = windowed;
    }

    public override void Default()
    {
        Edited.ResetGame();
        Window.ShowsBeginner = Window.Feature.BeginnerByLevel;
    }

    protected override void Show()
    {
        ShowTab(tabs, page, TabOff);
        rows.Fit(Switches.Count);
        for (var i = 0; i < rows.Slots.Count; i++)
            if (rows.EntryOf(i) is var entry && entry < Switches.Count)
            {
                var (key, index) = Switches[entry];
                Label(CommunityUi.Control(rows.Slots[i], 200), Window.Text(key));
                checks[i]?.SetWithoutNotify(index == OptionSet.BeginnerMark ? Window.ShowsBeginner : Edited[(OptionSet.GameIndex)index]);
            }
    }

    void Open(int next)
    {
        page = next;
        rows.Reset();
        Fill();
    }
}
