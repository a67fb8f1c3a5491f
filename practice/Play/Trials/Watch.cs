using System.Globalization;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play;

/// <summary>
/// Looks whether the game is sound, whatever is done to it: nothing fails, it owns what the server says, and the way back
/// to the bare world is short and leaves nothing behind.
/// </summary>
sealed class Watch : IDisposable
{
    /// <summary>So many presses of Escape lead back from anywhere.</summary>
    const int MostEscapes = 12;

    const int Patience = 40;

    /// <summary>The boxes for the mall's points, for somebody who wants to join and for a guild's war have no other way out, not even Escape.</summary>
    static readonly string[] onlyWaysOut = ["GDR_ITEMMALL_USE_POINT_BTN_USE", "GDR_PARTYMATCH_REQ_JOIN_CANCEL_BTN", "GDR_CANCEL"];

    // Warnings about what the practice world has not.
    static readonly string[] expected = ["There is no land in region", "no stall group for this item", "no app opens http"];

    // What a game says when its line breaks.
    static readonly string[] whenCut = ["disconnect (", "entering the world: No packet"];

    readonly Player player;
    // Whoever is cut off more often has to log in himself.
    readonly ReloginBudget cuts = new();
    bool cut;
    readonly List<string> errors = [];
    readonly HashSet<string> bare = [];

    public Watch(Player player)
    {
        this.player = player;
        Log.Written += Hear;
        player.Practice.Servers.Agent.Failed += HearServer;
        foreach (var panel in Panels())
            bare.Add(panel.Name);
        // Parts of the bare world that come and go by themselves; "#59" is the row of buttons.
        bare.UnionWith(["TargetWindow", "System lines", "QuickParty", "Auto-path bar", "Control tooltip", "MagicStateBoard", "Delay info", "AlarmGuides", "Pets", "Quest tracker", "Arena scores", "Damage counter", "Damage counter button", "#59"]);
    }

    /// <summary>What went wrong, in the order in which it was found.</summary>
    public List<string> Findings { get; } = [];

    // What only tells something goes by itself.
    static IEnumerable<SceneObject> Panels() => WorldSteps.World?.Services.HudRoot?.Owner.Children
        .Where(static child => child.IsActive && (child.GetBelow<ITap>() ?? (object?)child.GetBelow<IPointerDown>()) != null) ?? [];

    /// <summary>What lies over the world now and didn't at the beginning.</summary>
    public List<string> Open => [.. Panels().Select(static panel => panel.Name).Where(name => !bare.Contains(name)),
        .. ZyrLoadingScreen.Current == null && OpenWindows.Uppermost is { } top && !bare.Contains(top.Owner.Name) && !Panels().Any(panel => top.Owner.IsBelow(panel) && !bare.Contains(panel.Name)) ? [top.Owner.Name] : Array.Empty<string>()];

    public void Dispose()
    {
        Log.Written -= Hear;
        player.Practice.Servers.Agent.Failed -= HearServer;
    }

    /// <summary>After each step: no new error, and both sides own the same.</summary>
    public async Task Look(string step)
    {
        lock (errors)
        {
            foreach (var error in errors)
                Find(step, error);
            errors.Clear();
        }
        var difference = Difference();
        for (var i = 0; i < Patience && difference != null; i++)
        {
            await player.Frames(1);
            var now = Difference();
            // While the bag tidies itself, the server is always a move ahead.
            if (now != difference)
                (difference, i) = (now, 0);
        }
        if (difference != null)
            Find(step, difference);
    }

    /// <summary>The line breaks, and the game comes back by itself. With another language it would rather load its texts.</summary>
    public async Task Cut()
    {
        if (ZyrOptions.Current.Language != TextLanguage.Current || !cuts.TryTake(Clock.Real))
            return;
        // Whoever is let in too late comes back twice.
        if (player.Practice.Servers.Switches.SlowEntries > 0 && !cuts.TryTake(Clock.Real))
            return;
        player.Say("the line is cut");
        cut = true;
        player.Practice.Servers.Agent.DropAll();
        await player.Until(static () => WorldSteps.World is not { IsReady: true }, "the lost line is noticed");
        await player.SeeWorld("the world is back");
        cut = false;
    }

    /// <summary>Leaves everything that is open.</summary>
    public async Task Home(string step)
    {
        if (WorldSteps.World?.Services.ScreenAsleep == true)
            await player.WakeScreen();
        if (WorldSteps.World?.Services.InterfaceHidden == true)
            await player.Press(Key.F12);
        if (VillageSteps.Me.Dead)
            await Rise(step);
        for (var i = 0; i < MostEscapes && (Open.Count > 0 || player.IsTyping); i++)
        {
            if (onlyWaysOut.Select(static name => Finder.Find(name)).FirstOrDefault(static found => found != null) is { } button && Finder.TapPoint(button) is { } point)
                await player.Tap(point);
            else
                await player.Press(Key.Escape);
            await player.Frames(4);
        }
        if (Open is not [_, ..] still)
            return;
        Find(step, $"{MostEscapes} Escapes don't close {string.Join(", ", still)}");
        foreach (var name in still)
            bare.Add(name);
    }

    async Task Rise(string step)
    {
        // A question that has just come takes no tap yet.
        for (var i = 0; i < Patience && VillageSteps.Me.Dead; i++)
        {
            if ((Finder.Find("Rise in a safe place") ?? Finder.Find("Rise in the camp")) is { } button && Finder.TapPoint(button) is { } point)
                await player.Tap(point);
            await player.Pause(0.5);
        }
        if (VillageSteps.Me.Dead)
            Find(step, "the dead don't rise");
    }

    public void Find(string step, string what)
    {
        var finding = $"{what}\n          after: {step}";
        Findings.Add(finding);
        player.Say($"WRONG: {finding}");
    }

    // The game owns what its server says.
    string? Difference()
    {
        if (WorldSteps.World is not { IsReady: true, Services: { Inventory: { } bag, Me: { } me } } ||
            player.Practice.Servers.Agent.Clients.Select(static client => client.Character).FirstOrDefault(who => who?.Name == me.Name) is not { } who)
            return null;
        var mine = string.Join(" ", bag.Slots.OrderBy(static each => each.Key).Select(static each => $"{each.Key}:{each.Value.RefItemId}x{Math.Max((int)each.Value.Stack, 1)}"));
        var its = string.Join(" ", who.Belongings.Places.Select(static each => $"{each.Key}:{each.Value.Item}x{each.Value.Count}"));
        return mine != its ? $"the game has {mine}, the server {its}"
            : bag.Gold != who.Belongings.Gold ? string.Create(CultureInfo.InvariantCulture, $"the game has {bag.Gold} gold, the server {who.Belongings.Gold}")
            : null;
    }

    /// <summary>Something is wrong since the last look; any thread may say so.</summary>
    public void Tell(string what)
    {
        lock (errors)
            errors.Add(what);
    }

    void HearServer(Exception failure) => Tell($"the practice server failed: {Describe(failure)}");

    static string Describe(Exception failure) =>
        $"{failure.GetType().Name}: {failure.Message} {failure.StackTrace?.Split('\n').FirstOrDefault(static line => line.Contains("ZyrMobile"))?.Trim()}";

    void Hear(LogLevel level, string text, Exception? cause)
    {
        if (level == LogLevel.Info || Array.Exists(expected, text.Contains) || cut && Array.Exists(whenCut, text.Contains))
            return;
        Tell(cause == null ? text : $"{text}: {Describe(cause)}");
    }
}
