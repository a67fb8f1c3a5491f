/*
 * Plays the scripted scene twice through Begin: once to its end, where his position and the opened
 * main popup show that the player has control again, and once with the line lost in the middle.
 * Begin returns only when ScriptMode is on, so both runs start their checks inside the scene.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class SceneJourney : Journey
{
    public override string Name => "scene";
    public override string Shows => "he runs into a scripted scene with its own camera, people and texts, after which the player has his hands back, also when the line is cut in the middle";

    static WorldServices World => Scene.Current.First<ZyrWorld>()!.Services;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        // Up stays down until ScriptMode is on, so the scene has to take over from a player who is
        // still giving orders.
        player.Host.Window.Script.Key(Key.Up, down: true);
        await player.Pause(0.5);
        await Begin(player);
        player.Host.Window.Script.Key(Key.Up, down: false);
        await player.Pause(1.5);
        // Read after the key is up and a pause has passed, because the wait after the scene
        // compares it exactly, with no tolerance.
        var place = VillageSteps.Me.Position;
        await player.Picture("begins");
        await player.See("You have been away for so long.");
        await player.Pause(1);
        await player.Picture("they-meet");
        await player.See("And look whom I have met on my way.");
        await player.Pause(1.3);
        await player.Picture("guests");
        await player.Until(static () => !World.ScriptMode, "the scene ends");
        await player.Until(() => VillageSteps.Me.Position == place, "he stands where he was when it began");
        await player.Picture("over");
        await player.Press(Key.I);
        await player.See("Main popup");
        await player.Press(Key.I);

        await Begin(player);
        await player.LoseLine();
        await player.Pause(1);
        await player.Press(Key.I);
        await player.See("Main popup");
        await player.Picture("cut-off");
    }

    /// <summary>
    /// Starts the scene by a private message to the neighbour, sent straight to the server without
    /// the chat window.
    /// </summary>
    static async Task Begin(Player player)
    {
        World.Send(ChatProtocol.Say(ChatType.Private, 0, "tell me a story", Names.People.Neighbour));
        await player.Until(static () => World.ScriptMode, "the scene begins");
    }
}
