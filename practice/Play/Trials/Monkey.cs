/*
 * Plays at random until a given time has passed and reports through the watch what goes wrong.
 * Each turn, Next lists the controls on screen and writes one step as text, the hand carries it
 * out, and the watch looks at the result. The steps since the last return home go along with each
 * look, so that a finding shows what led to it. At regular returns home the run may also disturb
 * window and line and count what is left over; growth and controls never pressed are judged at the
 * end.
 */
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Practice.Play;

/// <summary>Goes on at random, the same way for the same seed.</summary>
/// <param name="intent">In a rough world: whom and what he means.</param>
sealed class Monkey(Player player, Watch watch, int seed, Intent? intent = null)
{
    const int StepsAway = 25;

    /// <summary>Seconds between looks at what piles up.</summary>
    const double Between = 240;
    /// <summary>
    /// Five looks lie at least 240 s apart, the first after 240 s, so a run under 1200 s is not
    /// judged for growth.
    /// </summary>
    const int LeastLooks = 5;

    /// <summary>Of so many times that he came home, the window changes its size once, and the line is cut once.</summary>
    const int NewSize = 4, Cut = 12;

    static readonly string[] texts = ["7", "250", "99999999999", "Sorrel", "hello there", "<b>", "Grüße %s {0}", "a'b\"c\\", "0", "-1"];

    /// <summary>
    /// Each draw moves the sequence on: one more or one fewer changes all later steps of a seed.
    /// </summary>
    readonly Random random = new(seed);
    /// <summary>
    /// Has its own generator, so its draws don't shift those made here.
    /// </summary>
    readonly Errands? errands = intent == null ? null : new(intent, new(seed));
    readonly Hand hand = new(player, intent);
    readonly HashSet<string> seen = [], reached = [];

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
                if (intent != null)
                {
                    intent.Forget();
                    await player.BackToVillage();
                }
                recent.Clear();
                if (random.Next(NewSize) == 0)
                    await hand.Do($"size {800 + random.Next(1800)} {600 + random.Next(600)}");
                if (random.Next(Cut) == 0)
                    await watch.Cut();
                // Counted only just after coming home, since open windows would add to the
                // numbers.
                if (Clock.Real >= nextLook)
                {
                    nextLook = Clock.Real + Between;
                    left.Add(Remains.Now(byPlace: true));
                }
            }
            var step = Next();
            recent.Enqueue(step);
            // Looked up before the step, which may take the control off the screen.
            var kind = Controls.Find(step.Replace("press ", ""))?.Kind;
            if (await hand.Do(step) && kind != null)
                reached.Add(kind);
            await watch.Look(string.Join("\n                 ", recent));
        }
        await watch.Home(string.Join("\n                 ", recent));
        if (left.Count >= LeastLooks && Remains.Grown(left, times: 2, "Chat panel", "System panel") is { } what)
            watch.Find("all that time", what);
        var missed = seen.Except(reached).Where(kind => !Controls.HasParts(kind, seen)).Order().ToList();
        // Kinds that HasParts excuses are not in missed, so they count as pressed.
        player.Say($"{steps} steps, {seen.Count - missed.Count} of {seen.Count} controls pressed");
        foreach (var kind in missed)
            player.Say($"never reached: {kind}");
    }

    string Next()
    {
        var controls = Controls.Now();
        foreach (var control in controls)
            seen.Add(control.Kind);
        // Only after all were noted in seen: what can't be pressed now must still show up as never
        // reached.
        controls.RemoveAll(static control => control.Point == null);
        // Most of all he plays with what lies uppermost, as people do.
        var above = watch.Open;
        if (errands != null && random.Next(4) > 0 && errands.Next(controls, above) is { } errand)
            return errand;
        var inWindows = controls.FindAll(control => above.Exists(window => control.Name.Contains($"/{window}")));
        var near = inWindows.Count > 0 && random.Next(5) > 0 ? inWindows : controls;
        var fresh = near.FindAll(control => !reached.Contains(control.Kind));
        // What he hasn't pressed yet draws him.
        var pressed = fresh.Count > 0 && random.Next(2) == 0 ? fresh : near;
        // A roll whose condition fails falls to the next arm that fits: 22 with nobody to meet
        // types if a field is open, and otherwise presses.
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

    /// <summary>
    /// Throws on an empty list, so callers check the count first.
    /// </summary>
    T Pick<T>(IReadOnlyList<T> from) => from[random.Next(from.Count)];
}
