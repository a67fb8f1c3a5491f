using ZyrMobile.Data;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class TalksJourney : Journey
{
    const int Talks = 25, MostAnswers = 10;

    /// <summary>Begins a line that one can say, behind its number.</summary>
    const string Answer = ":. ";
    const float AStep = 3;

    const double LongestEnd = 6;

    public override string Name => "talks";
    public override string Shows => "talks to everybody in any order, says whatever comes to mind, breaks off, and can always go on";
    public override string Servers => Trial.Servers;

    public override Task Go(Player player) => Trial.Run(player, async watch =>
    {
        var random = new Random(player.Seed);
        var hand = new Hand(player);
        var since = new List<string>();
        for (var i = 0; i < Talks; i++)
        {
            var partners = VillageSteps.Everybody().Where(static one => one.Kind is SpawnKind.Npc or SpawnKind.Portal).Select(static one => one.RefObjId).Distinct().Order().ToList();
            if (partners.Count > 0)
                await Do($"meet {partners[random.Next(partners.Count)]}");
            for (var answers = random.Next(MostAnswers); answers > 0 && watch.Open is { Count: > 0 } open; answers--)
                if (Controls.Now().FindAll(control => control.Point != null && open.Exists(window => control.Name.Contains($"/{window}"))) is { Count: > 0 } offered)
                {
                    // Mostly he answers; what else there is in windows comes next.
                    var lines = offered.FindAll(static control => control.Name.Contains(Answer));
                    var from = lines.Count > 0 && random.Next(5) > 0 ? lines : offered;
                    await Do($"press {from[random.Next(from.Count)].Name}");
                }
            // Now and then he goes to the next one in the middle of a talk.
            if (random.Next(3) == 0)
                continue;
            await watch.Home(string.Join("\n                 ", since));
            if (!await Walks(player))
                watch.Find(string.Join("\n                 ", since), "he can't walk any more");
            // On a slow line a talk ends later, and what he asked for last opens now.
            for (var until = Clock.Real + LongestEnd; IsHeld() && Clock.Real < until; await player.Frames(1))
                if (watch.Open.Count > 0)
                    await watch.Home(string.Join("\n                 ", since));
            if (IsHeld())
                watch.Find(string.Join("\n                 ", since), "somebody still holds him, though no talk is open");
            since.Clear();
        }

        async Task Do(string step)
        {
            since.Add(step);
            await hand.Do(step);
            await watch.Look(string.Join("\n                 ", since));
        }
    });

    static bool IsHeld() => WorldSteps.World?.Services.MainPopup?.NpcLockHeld?.Invoke() == true;

    /// <summary>Houses and people may stand in the way, but not on all sides.</summary>
    static async Task<bool> Walks(Player player)
    {
        foreach (var key in new[] { Key.Up, Key.Left, Key.Down, Key.Right })
        {
            var from = WorldSteps.Me;
            player.Host.Window.Script.Key(key, down: true);
            await player.Pause(1);
            player.Host.Window.Script.Key(key, down: false);
            await player.Pause(0.5);
            if (System.Numerics.Vector3.Distance(from, WorldSteps.Me) > AStep)
                return true;
        }
        return false;
    }
}
