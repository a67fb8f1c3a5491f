using ZyrMobile.Data;
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Practice.Play;

/// <summary>Goes on at random, the same way for the same seed.</summary>
/// <param name="intent">In a rough world: whom and what he means.</param>
sealed class Monkey(Player player, Watch watch, int seed, Intent? intent = null)
{
    const int StepsAway = 25;

    /// <summary>Seconds between looks at what piles up.</summary>
    const double Between = 240;
    const int LeastLooks = 5;

    /// <summary>Of so many times that he came home, the window changes its size once, and the line is cut once.</summary>
    const int NewSize = 4, Cut = 12;

    static readonly string[] texts = ["7", "250", "99999999999", "Sorrel", "hello there", "<b>", "Grüße %s {0}", "a'b\"c\\", "0", "-1"];

    /// <summary>Where the attack may lie. Whoever holds it is asked whether he means to attack the innocent.</summary>
    const string Attack = "/UI/WorldHud/Combat/Skill8/Slot";

    // Where much depends on whom or what one means.
    static readonly string[] haunts = ["key I", "key I", "key P", "key U", "open #108"], petKeys = ["key PageUp"];

    readonly Random random = new(seed);
    readonly Hand hand = new(player, intent);
    readonly HashSet<string> seen = [], reached = [];
    string? last;

    /// <param name="seconds">In the game's time.</param>
    public async Task GoOn(double seconds)
    {
        var recent = new Queue<string>();
        var left = new List<Remains>();
        var (steps, nextLook) = (0, Clock.Real + Between);
        for (var end = Clock.Real + seconds; Clock.Real < end;)
        {
            if (++steps % StepsAway == 0)
            {
                await watch.Home(string.Join("\n                 ", recent));
                intent?.Forget();
                last = null;
                recent.Clear();
                if (random.Next(NewSize) == 0)
                    await hand.Do($"size {800 + random.Next(1800)} {600 + random.Next(600)}");
                if (random.Next(Cut) == 0)
                    await watch.Cut();
                if (Clock.Real >= nextLook)
                {
                    nextLook = Clock.Real + Between;
                    left.Add(Remains.Now(byPlace: true));
                }
            }
            var step = last = Next();
            recent.Enqueue(step);
            var kind = Controls.Find(step.Replace("press ", ""))?.Kind;
            if (await hand.Do(step) && kind != null)
                reached.Add(kind);
            await watch.Look(string.Join("\n                 ", recent));
        }
        await watch.Home(string.Join("\n                 ", recent));
        if (left.Count >= LeastLooks && Remains.Grown(left, times: 2, "Chat panel", "System panel") is { } what)
            watch.Find("all that time", what);
        var missed = seen.Except(reached).Where(kind => !Controls.HasParts(kind, seen)).Order().ToList();
        player.Say($"{steps} steps, {seen.Count - missed.Count} of {seen.Count} controls pressed");
        foreach (var kind in missed)
            player.Say($"never reached: {kind}");
    }

    string Next()
    {
        var controls = Controls.Now();
        foreach (var control in controls)
            seen.Add(control.Kind);
        controls.RemoveAll(static control => control.Point == null);
        // Most of all he plays with what lies uppermost, as people do.
        var above = watch.Open;
        if (above.Count == 0 && controls.Exists(static control => control.Name == Attack) && HasSelectedSomebody && random.Next(2) == 0)
            return $"hold {Attack}";
        if (intent != null && random.Next(3) > 0)
            return NextMeant(intent, controls);
        var inWindows = controls.FindAll(control => above.Exists(window => control.Name.Contains($"/{window}")));
        var near = inWindows.Count > 0 && random.Next(5) > 0 ? inWindows : controls;
        var fresh = near.FindAll(control => !reached.Contains(control.Kind));
        // What he hasn't pressed yet draws him.
        var pressed = fresh.Count > 0 && random.Next(2) == 0 ? fresh : near;
        return random.Next(100) switch
        {
            < 8 when near.Count > 1 => $"drag {Pick(near).Name}{Hand.Onto}{Pick(near).Name}",
            < 14 => $"key {Pick(OptionWindow.KeyCodes).Key}",
            < 17 => "key Escape",
            < 21 => $"walk {20 + random.Next(60)} {20 + random.Next(60)}",
            < 25 when VillageSteps.Everybody().Where(static one => !one.IsMe).Select(static one => one.RefObjId).Distinct().Order().ToList() is { Count: > 0 } kinds => $"meet {Pick(kinds)}",
            < 60 when player.IsTyping => $"type {Pick(texts)}",
            _ when near.Count > 0 => $"press {Pick(pressed).Name}",
            _ => "key Escape",
        };
    }

    /// <summary>A step by which another one could be hit than he means.</summary>
    string NextMeant(Intent intent, List<UsableControl> controls)
    {
        if (last != null && random.Next(6) == 0)
            return last;
        var places = controls.Where(control => intent.Meaning.At(control.Point!.Value).Any()).GroupBy(static control => string.Join('/', control.Name.Split('/').Take(5))).Select(static place => place.ToList()).ToList();
        if (watch.Open.Count == 0 && random.Next(3) == 0)
            return Pick(haunts);
        if (watch.Open.Count == 0 && random.Next(3) == 0 && VillageSteps.Everybody().Where(static one => one is { IsMe: false, Kind: SpawnKind.Player, DisplayName: not null }).Select(static one => one.DisplayName!).Order().ToList() is { Count: > 0 } people)
            return $"select {Pick(people)}";
        if (places.Count == 0)
            return Pick(petKeys);
        var near = Pick(places);
        var one = Pick(near).Name;
        return random.Next(10) switch
        {
            0 => Pick(petKeys),
            < 5 when one.Contains(Meaning.Bag) && Pick(near).Name is var other && other != one => $"{Hand.Swap} {one}{Hand.Onto}{other}",
            5 => $"drag {one}{Hand.Onto}{Pick(Pick(places)).Name}",
            < 8 => $"twice {one}",
            _ => $"press {one}",
        };
    }

    static bool HasSelectedSomebody => VillageSteps.Everybody().Any(static one => !one.IsMe && one.Kind == SpawnKind.Player && one.UniqueId == ZyrNameplates.SelectedUid);

    T Pick<T>(IReadOnlyList<T> from) => from[random.Next(from.Count)];
}
