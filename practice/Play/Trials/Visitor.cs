using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Practice.Play;

/// <summary>
/// Presses each control once. He remembers what each press brought to light, and finds everything again by that.
/// </summary>
/// <param name="looks">Looks at each window as well.</param>
sealed class Visitor(Player player, Watch watch, bool looks)
{
    const string Press = "press ", Bag = "key I";

    /// <summary>So many ways to a control are remembered, and so many steps are spent on going there.</summary>
    const int Ways = 4, Longest = 12;

    /// <summary>Frames until an answer has come that a way goes through.</summary>
    const int Patience = 24;

    /// <summary>So often one comes back to a window to see whether anything piles up.</summary>
    const int Visits = 4;

    readonly Hand hand = new(player);
    // What he sees the first time he must be able to read and press.
    readonly Sight? sight = looks ? new(what => watch.Find("a look at it", what)) : null;
    readonly List<string> waiting = [], grey = [], missed = [], since = [];
    readonly HashSet<string> names = [], seen = [];

    // Steps that opened a window, with what each opened and how: what is alike needn't be opened again and again.
    readonly Dictionary<string, string> openings = [];

    // Steps that brought a control to light, the last one first.
    readonly Dictionary<string, List<string>> ways = [];

    // Ways that led nowhere the last time; nobody waits there again.
    readonly HashSet<(string Step, string Way)> vain = [];
    HashSet<string> shown = [];
    int pressed;

    public async Task SeeAll()
    {
        foreach (var (key, _) in OptionWindow.KeyCodes)
            waiting.Add($"key {key}");
        foreach (var kind in VillageSteps.Everybody().Where(static one => !one.IsMe).Select(static one => one.RefObjId).Distinct().OrderDescending())
            waiting.Add($"meet {kind}");
        Note(null);
        sight?.Look();
        // The last comes first. While one exchanges, nothing in the bag can be used.
        waiting.Remove(Bag);
        waiting.Add(Bag);
        await PressWaiting();
        // They may be of use by now, and further ways are known.
        waiting.AddRange(grey.Concat(missed));
        grey.Clear();
        missed.Clear();
        await PressWaiting();

        missed.RemoveAll(step => Controls.HasParts(step, names));
        player.Say($"{pressed} pressed, {grey.Count + missed.Count} never reached");
        foreach (var step in grey)
            player.Say($"never reached: {step[Press.Length..]}, greyed out");
        foreach (var step in missed)
            player.Say($"never reached: {(step.StartsWith(Press) ? step[Press.Length..] : step)}");
    }

    /// <summary>Opens each window again and again: what it leaves behind would pile up.</summary>
    public async Task ComeBack()
    {
        foreach (var (opening, _) in openings.DistinctBy(static known => known.Value).ToList())
        {
            List<Remains> left = [];
            for (var i = 0; i < Visits; i++)
            {
                await GoHome();
                if (await Reach(opening, new()))
                    await Do(opening);
                await GoHome();
                left.Add(Remains.Now());
            }
            if (Remains.Grown(left) is { } what)
                watch.Find($"{Visits} times {opening}", what);
        }
    }

    async Task PressWaiting()
    {
        while (waiting.Count > 0)
        {
            // A box that he knows already may cover what he hasn't pressed yet.
            if (Here() == null && watch.Open.Count > 0)
                await player.Press(Key.Escape);
            var step = Here() ?? waiting[^1];
            waiting.Remove(step);
            if (!await Reach(step, new()) && !IsGrey(step))
            {
                await GoHome();
                await Reach(step, new());
            }
            if (!await Do(step))
            {
                (IsGrey(step) ? grey : missed).Add(step);
                continue;
            }
            pressed++;
            await watch.Look(string.Join(", ", since));
        }
    }

    /// <summary>Something in an open window that can be pressed without going anywhere.</summary>
    string? Here()
    {
        var open = watch.Open;
        // What a page shows comes before the way to other pages, and that before the end.
        return open.Count == 0 ? null : Controls.Now()
            .Where(control => open.Exists(window => control.Name.Contains($"/{window}/")) && waiting.Contains(Press + control.Name) && control.Point != null)
            .OrderBy(static control => !control.Name.EndsWith("/Close", StringComparison.Ordinal))
            .Select(static control => Press + control.Name).LastOrDefault();
    }

    /// <summary>Brings a control to light, by what did so before.</summary>
    async Task<bool> Reach(string step, HashSet<string> tried)
    {
        if (!step.StartsWith(Press))
            return !step.StartsWith("meet ") || watch.Open.Count == 0;
        if (Find(step) is { } control)
            if (control.Point != null || control.IsGrey)
                return control.Point != null;
        if (!tried.Add(step) || tried.Count > Longest)
            return false;
        foreach (var way in ways.GetValueOrDefault(step, []).ToList())
            if (await Reach(way, tried) && await Do(way))
            {
                for (var i = vain.Contains((step, way)) ? Patience : 0; i < Patience && Find(step)?.Point == null; i++)
                    await player.Frames(1);
                if (Find(step)?.Point != null)
                {
                    vain.Remove((step, way));
                    return true;
                }
                vain.Add((step, way));
                // The others come first the next time.
                ways[step].Remove(way);
                ways[step].Add(way);
            }
        return false;
    }

    static bool IsGrey(string step) => step.StartsWith(Press) && Find(step) is { IsGrey: true };

    static UsableControl? Find(string step) => Controls.Find(step[Press.Length..]);

    async Task<bool> Do(string step)
    {
        var (open, how) = (watch.Open, step.StartsWith(Press) ? Find(step)?.Kind.Split(Controls.Of)[0] : step);
        var me = WorldSteps.World?.Services.Me;
        if (!await hand.Do(step))
            return false;
        if (WorldSteps.World?.Services.Me != me)
        {
            // After a leap the whole screen is there anew: no step has brought that to light.
            since.Clear();
            Note(null);
            return true;
        }
        since.Add(step);
        var known = waiting.Count;
        Note(step);
        if (watch.Open.Except(open).ToList() is [_, ..] opened && openings.TryAdd(step, $"{string.Join(", ", opened)} by {how}"))
        {
            await player.Draw();
            sight?.Look();
        }
        // Another page, perhaps.
        else if (waiting.Count > known)
            sight?.Look();
        return true;
    }

    /// <summary>Remembers what a step has brought to light.</summary>
    void Note(string? step)
    {
        var now = Controls.Now();
        foreach (var control in now)
        {
            var press = Press + control.Name;
            if (names.Add(press) & seen.Add(control.Looks))
                waiting.Add(press);
            if (!ways.TryGetValue(press, out var known))
                ways[press] = known = [];
            if (step == null || step == press || shown.Contains(control.Name))
                continue;
            // People take a moment to agree, so it may have been the step before.
            foreach (var cause in since.TakeLast(2).Where(cause => cause != press))
            {
                known.Remove(cause);
                known.Insert(0, cause);
            }
            if (known.Count > Ways)
                known.RemoveRange(Ways, known.Count - Ways);
        }
        shown = [.. now.Select(static control => control.Name)];
    }

    async Task GoHome()
    {
        await watch.Home(string.Join(", ", since));
        since.Clear();
        await player.BackToVillage();
        Note(null);
    }
}
