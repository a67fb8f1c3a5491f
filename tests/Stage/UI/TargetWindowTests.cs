/*
 * Checks the window for the selected target: which frame, height, name and health bar each kind of
 * entity gets, what its buttons do, where buffs push them, and how a server's options change its
 * look. Somebody makes a target, and Show hands it to the window and sums up the result as one
 * tuple. The window's callbacks write to a list, so clicks can be compared in order. Changes made
 * to a target after Show appear at the next Tick. BrenxLookOptions is static and is reset after
 * each test.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Tests.Stage.UI;

/// <summary>The window of whoever the player selected.</summary>
[Collection("engine")]
public sealed class TargetWindowTests : IDisposable
{
    /// <summary>
    /// Heights: 35 for the plain window and 26 more for the row of buttons, so a player's window is
    /// 61 high.
    /// </summary>
    const int Closed = 35, Actions = 26;

    readonly KitStage stage = new();
    readonly List<string> asked = [];
    readonly TargetWindow window;

    public TargetWindowTests()
    {
        var files = GameFileSystem.Open(PracticeFolder.Original());
        ZyrUiTextures.ReadFrom(path => files.Read("Media", path));
        window = new(stage.Canvas, new(1, InterfaceRegistry.Shared(files)), Ask("whisper"), Ask("trade"), Ask("friend"), Ask("invite"), Ask("trace"))
        {
            // Gives a type to Cos entities alone; the other kinds get the default.
            TypeOf = static who => who.Kind == SpawnKind.Cos ? new(0, 1, 1, 2, 3, 3) : default,
        };

        Action Ask(string what) => () => asked.Add(what);
    }

    public void Dispose()
    {
        // Done here so that the options are cleared even when a test fails halfway.
        BrenxLookOptions.Reset();
        stage.Dispose();
    }

    [Fact]
    public void EachKindOfTargetHasItsFrame()
    {
        Assert.Equal(("Wolf", 78, 0.25f, "GDR_TW_SPECIALMOBWND"), Show(Somebody(SpawnKind.Monster, "Wolf", hp: 25)));
        Assert.Equal("Lv 5", Text("GDR_TWSM_LEVEL"));
        Assert.Equal(("Ann", Closed + Actions, null, "GDR_TW_PLAYERWND"), Show(Somebody(SpawnKind.Player, "Ann")));
        var hunter = Somebody(SpawnKind.Player, "Ann");
        (hunter.JobState, hunter.JobLevel) = (3, 2);
        // A player in a job gets a star before the name and a higher frame: 58 + 26 = 84.
        Assert.Equal(("*Ann", 58 + Actions, null, "GDR_TW_JOB_PLAYERWND"), Show(hunter));
        // No health and no maximum gives an empty bar, not a missing one; null, as for players,
        // means there is no bar.
        Assert.Equal(("Miller", Closed, 0f, "GDR_TW_COMMONENEMY"), Show(Somebody(SpawnKind.Npc, "Miller", hp: 0)));
        Assert.Equal(("Rex", Closed, 1f, "GDR_TW_COMMONENEMY"), Show(Somebody(SpawnKind.Cos, "Rex")));
        Assert.Equal((null, Closed, null, null), Show(Somebody(SpawnKind.Portal, "Gate")));

        // While the interface is hidden, Show must not bring the window up.
        window.InterfaceHidden = true;
        window.Show(hunter, 5);
        Assert.False(window.Visible);
    }

    [Fact]
    public void OnlyOtherPlayersCanBeSpokenTo()
    {
        var ann = Somebody(SpawnKind.Player, "Ann");
        window.Show(ann, 5);
        foreach (var button in Below(Find("Actions")).Select(each => each.Get<Button>()).OfType<Button>())
            button.Click();
        Assert.Equal(["whisper", "trade", "friend", "invite", "trace"], asked);

        window.IsSelf = who => who == ann;
        // Who counts as the player is asked again on each Tick, so the buttons go and the height
        // falls back to 35 without another Show.
        window.Tick();
        Assert.Equal((false, (float)Closed), (Find("Actions").IsActive, window.Root.Size.Y));
        ann.DisplayName = "Anna";
        window.Tick();
        Assert.Equal("Anna", window.Name!.Text);

        var closed = 0;
        window.Closed = () => closed++;
        Find("GDR_TW_CLOSE").Get<Button>()!.Click();
        Assert.Equal((false, 1), (window.Visible, closed));
    }

    [Fact]
    public void CursesStandBelowBuffsAndMakeRoomForTheButtons()
    {
        window.Show(Somebody(SpawnKind.Player, "Ann"), 5);
        var before = Top("Actions");
        window.SetBuffSlots([.. Enumerable.Repeat(new BuffViewerSlotInfo(null, "Haste", false), 300)], [new(null, "Burns", true)]);
        var icons = Find("Buffs").Children;
        // 301 entries were handed over, but no more than 256 icons are made.
        Assert.Equal(256, icons.Count);
        // The icons begin just under the plain window, 35 + 1, and the last one stands at 26 * 23
        // + 2 = 600 below their top.
        Assert.Equal((36, 26 * 23 + 2), (Top("Buffs"), -((UiRect)icons[^1].Transform).AnchoredPosition.Y));
        Assert.True(Top("Actions") > before + 26 * 23);
        Assert.Equal(7 + Top("Actions") + 22, window.Bottom);

        window.SetBuffSlots([], []);
        // With both lists empty the icons' area closes and the buttons return to exactly where
        // they were.
        Assert.Equal((false, before), (Find("Buffs").IsActive, Top("Actions")));
        window.SetBuffSlots([new(null, "Haste", false)], []);
        window.Show(Somebody(SpawnKind.Npc, "Miller"), 5);
        // The icons belonged to the former target and must not stay for the next one. The bottom
        // is back at 7 + 35 = 42.
        Assert.Equal((false, 7 + Closed), (Find("Buffs").IsActive, window.Bottom));

        float Top(string name) => -((UiRect)Find(name).Transform).AnchoredPosition.Y;
    }

    [Fact]
    public void AServerMayAskForOlderLooks()
    {
        BrenxLookOptions.Apply(Ask("CLIENT_ENABLE_OLD_MONSTER_TARGET", "USER_INTERFACE_SHOW_UNIQUE_HP_PERCENTAGE"));
        Assert.Equal(("Wolf", 51, 1f, "GDR_TW_SPECIALMOBWND"), Show(Somebody(SpawnKind.Monster, "Wolf")));
        // The older look wins: the level is hidden and the percentage stays empty, although its
        // option is on as well.
        Assert.Equal((false, ""), (Find("GDR_TWSM_LEVEL").IsActive, Text("MonsterPercentage")));
        BrenxLookOptions.Reset();
        BrenxLookOptions.Apply(Ask("USER_INTERFACE_SHOW_UNIQUE_HP_PERCENTAGE"));
        // After the reset the percentage option stands alone, so the height is 78 again and 33 of
        // 100 can be read.
        Assert.Equal(78, Show(Somebody(SpawnKind.Monster, "Wolf", hp: 33)).Height);
        Assert.Equal("33%", Text("MonsterPercentage"));

        static ClientSettings Ask(params string[] keys) => new(keys.Select(static key => KeyValuePair.Create(key, (string?)"1")));
    }

    static ZyrEntity Somebody(SpawnKind kind, string name, uint hp = 100)
    {
        var entity = new SceneObject(name).Add<ZyrEntity>();
        entity.Init(1, kind, name, null, null);
        (entity.Level, entity.Hp, entity.MaxHp) = (5, hp, hp == 0 ? 0u : 100);
        return entity;
    }

    (string? Name, int Height, float? Hp, string? Frame) Show(ZyrEntity target)
    {
        window.Show(target, 5);
        Assert.True(window.Visible);
        var fill = window.Hp?.Fill;
        // A disabled fill counts as 0, and no bar as null. The IsActive test applies to all four
        // names, as "or" joins them into one pattern before "&&". SingleOrDefault throws if two
        // frames are active at once.
        return (window.Name?.Text, (int)window.Root.Size.Y, fill == null ? null : fill.IsEnabled ? fill.Part.Width : 0,
            Below(window.Root.Owner).SingleOrDefault(each => each.Name is "GDR_TW_PLAYERWND" or "GDR_TW_JOB_PLAYERWND" or "GDR_TW_SPECIALMOBWND" or "GDR_TW_COMMONENEMY" && each.IsActive)?.Name);
    }

    /// <summary>
    /// Reads inactive texts too, so a hidden label can still be checked.
    /// </summary>
    string Text(string name) => Find(name).GetBelow<PcText>(inactiveToo: true)!.Text;
    SceneObject Find(string name) => Below(window.Root.Owner).First(each => each.Name == name);
    static IEnumerable<SceneObject> Below(SceneObject root) => root.Children.SelectMany(child => Below(child).Prepend(child));
}
