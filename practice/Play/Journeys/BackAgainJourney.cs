/*
 * Cuts the connection at the server while he walks, loses it once more on the way back, and checks
 * that he and his bot go on as before. A changed world object is the sign of each new start, so
 * the old one is kept to compare with. The place to return to is read from the server's own
 * character and not from the screen.
 */
using ZyrMobile.Stage.Game.Macro;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class BackAgainJourney : Journey
{
    /// <summary>
    /// How far he may stand from the server's place, on the ground plane.
    /// </summary>
    const float SamePlace = 10;

    public override string Name => "back-again";
    public override string Shows => "the line is cut in the middle of a walk, and again on the way back; he comes back to the same place by himself, and so does his bot";
    public override string Servers => "Bot";

    static ZyrMacroFeature Bot => WorldSteps.World!.Feature<ZyrMacroFeature>()!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Until(static () => Bot.Store.Ready, "the bot knows his settings");
        Bot.SetSkills(true);
        await player.Until(static () => Bot.SkillsOn, "it looks after him");
        var begin = WorldSteps.Me;
        // The key stays down until the line is cut, so that the cut falls into the walk.
        player.Host.Window.Script.Key(Key.Up, down: true);
        await player.Until(() => Vector3.Distance(begin, WorldSteps.Me) > 40, "he walks");
        await player.Picture("walks");

        var world = WorldSteps.World;
        // Fetched before everybody is dropped, while the server still has its single client.
        var he = player.Practice.Servers.Agent.Clients.Single().Character!;
        player.Practice.Servers.Agent.DropAll();
        await player.Until(() => WorldSteps.World != world, "the line is cut");
        player.Host.Window.Script.Key(Key.Up, down: false);
        await player.Frames(5);
        await player.Picture("cut");
        // A new world that is not already gone again; the old one would not count.
        await player.Until(() => WorldSteps.World is { Gone: false } next && next != world, "he is on his way back", WorldSteps.ComeBackSeconds);
        // A walk goes on at the server until it hears of the cut, which takes a busy machine its time.
        var (x, z) = (he.Walk.Place.X, he.Walk.Place.Z);
        await player.LoseLine();
        await player.Pause(1);
        player.Say($"he was at {x:0}, {z:0} and is at {WorldSteps.Me:0}");
        // Compares X and Z only, so height makes no difference.
        await player.Until(() => Vector2.Distance(new(x, z), new(WorldSteps.Me.X, WorldSteps.Me.Z)) < SamePlace, "he stands where he was");
        // The skills were turned on in the old world and must be on in the new one; the hunt was
        // never turned on and must stay off.
        await player.Until(static () => Bot is { SkillsOn: true, HuntOn: false }, "and the bot goes on");
        await player.Picture("back");
    }
}
