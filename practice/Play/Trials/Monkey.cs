using ZyrMobile.Data;
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Practice.Play;

/// <summary>Goes on at random, the same way for the same seed.</summary>
sealed class Monkey(Player player, Watch watch, int seed)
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

    readonly Random random = new(seed);
    readonly Hand hand = new(player);
    readonly HashSet<string> seen = [], reached = [];
    ZyrEntity? threatened;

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
            // While nothing hides the world, he often turns to somebody.
            var step = steps % StepsAway == 0 && random.Next(2) == 0 && KindsOf(static one => !one.IsMe && one.Kind == SpawnKind.Player) is { Count: > 0 } people ? $"meet {Pick(people)}" : Next();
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
        // Once he has selected somebody.
        if (Selected is { } somebody && somebody != threatened && controls.Exists(static control => control.Name == Attack))
        {
            threatened = somebody;
            return $"hold {Attack}";
        }
        // Most of all he plays with what lies uppermost, as people do.
        var above = watch.Open;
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
            < 25 when KindsOf(static one => !one.IsMe) is { Count: > 0 } kinds => $"meet {Pick(kinds)}",
            < 60 when player.IsTyping => $"type {Pick(texts)}",
            _ when near.Count > 0 => $"press {Pick(pressed).Name}",
            _ => "key Escape",
        };
    }

    static List<uint> KindsOf(Func<ZyrEntity, bool> whom) => [.. VillageSteps.Everybody().Where(whom).Select(static one => one.RefObjId).Distinct().Order()];

    static ZyrEntity? Selected => VillageSteps.Everybody().Find(static one => !one.IsMe && one.Kind == SpawnKind.Player && one.UniqueId == ZyrNameplates.SelectedUid);

    T Pick<T>(IReadOnlyList<T> from) => from[random.Next(from.Count)];
}
