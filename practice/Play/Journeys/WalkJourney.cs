using System.Numerics;
using ZyrMobile.Engine;
using static ZyrMobile.Practice.Play.WorldSteps;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class WalkJourney : Journey
{
    public override string Name => "walk";
    public override string Shows => "through the village by tap and by keys";

    public override async Task Go(Player player)
    {
        await player.ToVillage();

        var window = player.Host.Window;
        var begin = Me;
        await player.Tap(new Vector2(window.Width * 0.6f, window.Height * 0.3f));
        await player.Until(() => Vector3.Distance(begin, Me) > 5, "a tap on the ground walks there");
        await player.Pause(2);
        await player.Picture("tapped");

        foreach (var key in (ReadOnlySpan<Key>)[Key.Up, Key.Right])
            window.Script.Key(key, down: true);
        begin = Me;
        await player.Until(() => Vector3.Distance(begin, Me) > 30, "held arrows walk");
        await player.Picture("keys");
        foreach (var key in (ReadOnlySpan<Key>)[Key.Up, Key.Right])
            window.Script.Key(key, down: false);
        await player.Pause(1.5);
        begin = Me;
        await player.Pause(0.5);
        await player.Until(() => Vector3.Distance(begin, Me) < 1, "he stands when they are let go");
        await player.Picture("stands");
    }
}
