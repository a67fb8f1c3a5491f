/*
 * Puts the player on a horse and interrupts him twice: by the boar king's ambush, after which he
 * lies dead until he taps to rise, and by a dropped connection, after which the world has to load
 * again. The second part starts only when he is alive again, and its last line reports whether he
 * still rides.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class SaddleJourney : Journey
{
    public override string Name => "saddle";
    public override string Shows => "what can happen on horseback: he falls and rises, and the line is cut";
    public override string Servers => "Pets";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.CallHorse();
        player.Practice.Servers.Ambush(byKing: true);
        await player.Until(static () => VillageSteps.Me.Dead, "the boar king throws him down", 60);
        await player.Pause(1.5);
        await player.Picture("fallen");
        await player.See("Rebirth box");
        await player.Pause(0.5);
        await player.Tap("Rise here");
        await player.Until(static () => !VillageSteps.Me.Dead, "he rises");
        await player.Pause(1);
        await player.Picture("risen");

        // Taken before the connection drops: the next wait ends only when WorldSteps.World is no
        // longer this object.
        var world = WorldSteps.World;
        player.Practice.Servers.Agent.DropAll();
        await player.Until(() => WorldSteps.World != world, "the line is cut");
        // A world that is null ends the wait above but not this one, which also wants the loading
        // screen gone.
        await player.Until(static () => WorldSteps.World is { IsReady: true } && ZyrLoadingScreen.Current == null, "the world shows again", 120);
        await player.Pause(1.5);
        await player.Picture("back");
        player.Say($"rides {VillageSteps.Me.RidingOn != null}, pets {WorldSteps.World!.Services}");
    }
}
