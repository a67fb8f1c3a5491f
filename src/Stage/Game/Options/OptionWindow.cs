using System.Collections.Immutable;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>The window in which the player changes the options. He changes a copy, and confirms all of it or one page.</summary>
public sealed class OptionWindow(WindowContext context, ZyrOptionFeature feature) : GameWindow(context)
{
    const string LayoutName = "optionwnd.2dt", TabOff = @"interface\option\opt_long_tab_off.ddj";

    static OptionWindow? open;
    static int keyTakenIn;

    readonly OptionPage[] pages = new OptionPage[4];
    readonly UiRect?[] tabs = new UiRect?[4];
    KeysPage keys = null!;
    Tab tab;
    bool confirmed;

    /// <summary>The camera view before the player tried another; null while he hasn't.</summary>
    int? viewBefore;

    public enum Tab { Video, Audio, Keys, Game }

    /// <summary>Keys and the codes under which options keep them.</summary>
    public static ImmutableArray<(Key Key, uint Virtual)> KeyCodes { get; } =
    [
        .. Run(Key.A, Key.Z, 65), .. Run(Key.D0, Key.D9, 48), .. Run(Key.F1, Key.F12, 112),
        (Key.Enter, 13), (Key.Tab, 9), (Key.Space, 32), (Key.Backspace, 8), (Key.Delete, 46), (Key.Insert, 45),
        (Key.Left, 37), (Key.Right, 39), (Key.Up, 38), (Key.Down, 40), (Key.Home, 36), (Key.End, 35), (Key.PageUp, 33), (Key.PageDown, 34),
        (Key.Shift, 16), (Key.Control, 17), (Key.Alt, 18), (Key.CapsLock, 20),
        (Key.Semicolon, 186), (Key.Equals, 187), (Key.Comma, 188), (Key.Minus, 189), (Key.Period, 190), (Key.Slash, 191), (Key.Grave, 192),
        (Key.LeftBracket, 219), (Key.Backslash, 220), (Key.RightBracket, 221), (Key.Quote, 222),
    ];

    /// <param name="code">As the options keep it.</param>
    public static Key KeyOf(uint code) => KeyCodes.First(each => each.Virtual == code).Key;

    /// <summary>Keys belong to the window now: the game's own rest, also for the one that was just bound.</summary>
    public static bool HoldsKeys => open?.TakingKey == true || keyTakenIn == Clock.Frame;

    /// <summary>Waits for a key to bind.</summary>
    public bool TakingKey => IsOpen && tab == Tab.Keys && keys.IsWaiting;

    internal OptionSet Edited { get; } = new();
    internal ZyrOptionFeature Feature => feature;
    internal float Scale => Context.Scale;

    /// <summary>The beginner's mark, as the player wants it.</summary>
    internal bool ShowsBeginner { get; set; }

    /// <summary>Binds a key that was pressed in this frame.</summary>
    public void TakeKey()
    {
        if (TakingKey && keys.TakeKey())
            keyTakenIn = Clock.Frame;
    }

    /// <summary>Closes it and takes back what was only tried.</summary>
    public void Cancel() => Close();

    internal string Text(string key) => feature.Text(key, key);

    /// <summary>Texts of keys; what is as short as a number stands for itself.</summary>
    internal IEnumerable<string> Texts(IEnumerable<string> keys) => keys.Select(key => key.Length > 2 ? Text(key) : key);

    /// <summary>Shows a camera view at once, and tells the player.</summary>
    internal void TryView(int view)
    {
        var before = ZyrOptions.CameraView;
        // A region may hold on to its own.
        if (!ZyrOptions.SetViewInUse(view))
            return;
        viewBefore ??= before;
        ZyrOptionFeature.ShowViewChanged(view);
    }

    protected override PcWindow Build()
    {
        var window = CommunityUi.Build(Context, LayoutName, "UIIT_CTL_OPTION", "Option");
        window.Name = window.Root.Owner.Name = "Option";
        return window;
    }

    protected override void Built(PcWindow window)
    {
        UiRect Page(int id) => CommunityUi.Child(window.Root, id) ?? throw new FormatException($"{LayoutName} lacks a page");
        pages[(int)Tab.Video] = new VideoPage(this, Page(78));
        pages[(int)Tab.Audio] = new AudioPage(this, Page(269));
        pages[(int)Tab.Keys] = keys = new KeysPage(this, Page(109));
        pages[(int)Tab.Game] = new GamePage(this, Page(149));

        foreach (var (i, id) in new[] { 10, 14, 15, 16 }.Index())
        {
            // Controls of a page may have the same number.
            tabs[i] = CommunityUi.Child(window.Root, id);
            if (CommunityUi.Get<Button>(tabs[i]) is { } button)
                button.Clicked += () => ShowTab((Tab)i);
        }
        // Fingers have no keys.
        if (!ZyrPlatform.IsDesktop && tabs is [_, _, { } keysTab, var gameTab])
        {
            keysTab.Owner.ActiveSelf = false;
            if (gameTab != null)
                gameTab.AnchoredPosition = keysTab.AnchoredPosition;
        }
        foreach (var (id, run) in new (int, Action)[] { (5, Default), (6, Confirm), (8, Cancel), (9, Apply) })
            if (CommunityUi.Get<Button>(CommunityUi.Child(window.Root, id)) is { } button)
                button.Clicked += run;
    }

    protected override void Opened()
    {
        open = this;
        confirmed = false;
        Edited.CopyFrom(ZyrOptions.Current);
        ShowsBeginner = feature.MyBeginnerMark;
        viewBefore = null;
        foreach (var page in pages)
            page.Reset();
        ShowTab(Tab.Video);
    }

    protected override void Closed()
    {
        if (open == this)
            open = null;
        if (confirmed)
            return;
        ZyrOptions.ApplyVolumes(ZyrOptions.Current);
        if (viewBefore is { } view)
            ZyrOptions.SetViewInUse(view);
    }

    protected override bool TakeEscape()
    {
        if (TakingKey)
            keys.StopWaiting();
        else
            Cancel();
        return true;
    }

    void ShowTab(Tab next)
    {
        tab = next;
        keys.StopWaiting();
        for (var i = 0; i < pages.Length; i++)
        {
            pages[i].Root.Owner.ActiveSelf = i == (int)tab;
            CommunityUi.SetTab(tabs[i], TabOff, i == (int)tab);
        }
        pages[(int)tab].Fill();
    }

    void Confirm()
    {
        Commit(Edited, beginner: true);
        confirmed = true;
        Close();
    }

    /// <summary>Confirms the page that shows; what was changed on others still waits.</summary>
    void Apply()
    {
        var page = pages[(int)tab];
        var next = ZyrOptions.Current.Clone();
        page.Copy(Edited, next);
        Commit(next, beginner: tab == Tab.Game);
        page.Copy(ZyrOptions.Current, Edited);
        // What he tries on the sound page is still heard.
        ZyrOptions.ApplyVolumes(Edited);
        page.Fill();
    }

    void Commit(OptionSet options, bool beginner)
    {
        var (language, view) = (ZyrOptions.Current.Language, ZyrOptions.CameraView);
        if (!ZyrOptions.Commit(options))
            feature.ShowNotSaved();
        if (language != ZyrOptions.Current.Language)
            feature.ShowLanguageChanged();
        if (view != ZyrOptions.CameraView)
            ZyrOptionFeature.ShowViewChanged(ZyrOptions.CameraView);
        viewBefore = null;
        if (beginner)
            feature.RequestBeginnerMark(ShowsBeginner);
    }

    void Default()
    {
        pages[(int)tab].Default();
        pages[(int)tab].Fill();
    }

    static IEnumerable<(Key, uint)> Run(Key first, Key last, uint code)
    {
        for (var key = first; key <= last; key++)
            yield return (key, code++);
    }
}
