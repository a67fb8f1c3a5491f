using ZyrMobile.Engine;
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Practice.Play;

/// <summary>
/// Presses each control once. What a press brings to light is visited next; to what has gone again the same way leads back.
/// </summary>
sealed class Visitor(Player player, Watch watch)
{
    const int MostTries = 2;

    readonly Hand hand = new(player);

    // Where to find each one, from the bare world.
    readonly Dictionary<string, string[]> ways = [];
    readonly List<string> waiting = [];
    readonly HashSet<string> looks = [], pressed = [];
    readonly Dictionary<string, int> tries = [];
    readonly List<string> trail = [];

    public async Task SeeAll()
    {
        Note();
        foreach (var (key, _) in OptionWindow.KeyCodes)
            Expect($"key {key}");
        foreach (var kind in VillageSteps.Everybody().Where(static one => !one.IsMe).Select(static one => one.RefObjId).Distinct().Order())
            Expect($"meet {kind}");
        while (waiting.Count > 0)
        {
            var step = Here() ?? await GoTo(waiting[^1]);
            if (step == null)
                continue;
            await Try(step);
        }
        player.Say($"{pressed.Count} pressed");
        foreach (var (step, count) in tries)
            if (count >= MostTries)
                player.Say($"never reached: {step}");
    }

    void Expect(string step)
    {
        if (ways.TryAdd(step, [.. trail]))
            waiting.Add(step);
    }

    /// <summary>Writes down what has come into sight.</summary>
    bool Note()
    {
        var isNew = false;
        foreach (var control in Controls.Now())
            if (looks.Add(control.Looks) && !ways.ContainsKey($"press {control.Name}"))
            {
                Expect($"press {control.Name}");
                isNew = true;
            }
        return isNew;
    }

    /// <summary>Something that can be pressed without going anywhere.</summary>
    string? Here()
    {
        if (trail.Count == 0)
            return null;
        foreach (var control in Controls.Now())
            if (control.Point != null && $"press {control.Name}" is var step && waiting.Contains(step) && ways[step].Length > 0)
                return step;
        return null;
    }

    /// <summary>Goes home, and from there to where a step can be done.</summary>
    async Task<string?> GoTo(string step)
    {
        await watch.Home(string.Join(", ", trail));
        trail.Clear();
        foreach (var before in ways[step])
            if (await hand.Do(before))
                trail.Add(before);
        if (!step.StartsWith("press "))
            return step;
        var usable = Controls.Now().Where(static control => control.Point != null).Select(static control => $"press {control.Name}").ToHashSet();
        if (usable.Contains(step))
            return step;
        // Whatever else should be here isn't, either.
        foreach (var missed in waiting.Where(other => !usable.Contains(other) && ways[other].SequenceEqual(ways[step])).ToList())
            if ((tries[missed] = tries.GetValueOrDefault(missed) + 1) >= MostTries)
                waiting.Remove(missed);
        return null;
    }

    async Task Try(string step)
    {
        waiting.Remove(step);
        if (!await hand.Do(step))
            return;
        pressed.Add(step);
        await watch.Look($"{string.Join(", ", trail)}, {step}");
        trail.Add(step);
        if (!Note())
            trail.RemoveAt(trail.Count - 1);
    }
}
