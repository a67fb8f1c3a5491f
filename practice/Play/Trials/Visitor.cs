using ZyrMobile.Engine;
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Practice.Play;

/// <summary>
/// Presses each control once. What a press brings to light is visited next; to what has gone again the same way leads back.
/// </summary>
sealed class Visitor(Player player, Watch watch)
{
    const int MostTries = 2, Visits = 4;

    readonly Hand hand = new(player);

    // Where to find each one, from the bare world.
    readonly Dictionary<string, string[]> ways = [];
    readonly List<string> waiting = [];
    readonly HashSet<string> looks = [], pressed = [];
    readonly Dictionary<string, int> tries = [];
    readonly List<string> trail = [];

    // What brought something new to light.
    readonly List<string[]> openings = [];

    /// <summary>Goes the way to each window again and again: what it leaves behind would pile up.</summary>
    public async Task ComeBack()
    {
        foreach (var way in openings)
        {
            List<Remains> left = [];
            for (var i = 0; i < Visits; i++)
            {
                foreach (var step in way)
                    await hand.Do(step);
                await watch.Home(string.Join(", ", way));
                left.Add(Remains.Now());
            }
            if (Remains.Grown(left) is { } what)
                watch.Find($"{Visits} times {string.Join(", ", way)}", what);
        }
    }

    public async Task SeeAll()
    {
        Note();
        foreach (var (key, _) in OptionWindow.KeyCodes)
            Expect($"key {key}");
        foreach (var kind in VillageSteps.Everybody().Where(static one => !one.IsMe).Select(static one => one.RefObjId).Distinct().OrderDescending())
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
        await BackToVillage();
        foreach (var before in ways[step])
            if (await hand.Do(before))
                trail.Add(before);
        if (!step.StartsWith("press "))
            return step;
        Note();
        var usable = Controls.Now().Where(static control => control.Point != null).Select(static control => $"press {control.Name}").ToHashSet();
        if (usable.Contains(step))
            return step;
        // Whatever else should be here isn't, either.
        foreach (var missed in waiting.Where(other => !usable.Contains(other) && ways[other].SequenceEqual(ways[step])).ToList())
            if ((tries[missed] = tries.GetValueOrDefault(missed) + 1) >= MostTries)
                waiting.Remove(missed);
        return null;
    }

    /// <summary>Some ways lead far away.</summary>
    async Task BackToVillage()
    {
        if (VillageSteps.Nearest(Names.Objects.Smith) != null || WorldSteps.World?.Services.Me?.Name is not { } name)
            return;
        player.Practice.Servers.Summon(name, Names.Gates.Village);
        await player.Pause(1);
        await player.SeeWorld("the village shows again");
        await player.Pause(1);
    }

    async Task Try(string step)
    {
        waiting.Remove(step);
        if (!await hand.Do(step))
            return;
        pressed.Add(step);
        await watch.Look($"{string.Join(", ", trail)}, {step}");
        trail.Add(step);
        if (Note())
            openings.Add([.. trail]);
        else
            trail.RemoveAt(trail.Count - 1);
    }
}
