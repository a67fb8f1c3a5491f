using ZyrMobile.Stage.Game.Macro;

namespace ZyrMobile.Practice.Play.Journeys;

/// <summary>With --minutes 480 a whole night, after which the game must need no more memory than after the first minutes.</summary>
public sealed class NightJourney : Journey
{
    const double FirstSeconds = 300, BetweenWolves = 15;

    const int Deaths = 3;

    public override string Name => "night";
    public override string Shows => "the bot dies and comes back some times, and then hunts for as many minutes as one says";
    public override string Servers => "Bot, Wolves=3";

    public override Task Go(Player player) => Trial.Run(player, async watch =>
    {
        var (began, length) = (Clock.Real, player.Minutes * 60);
        var (deaths, first) = (0, default(MemoryNeed?));
        var bot = WorldSteps.World!.Feature<ZyrMacroFeature>()!;
        await player.Until(() => bot.Store.Ready, "the bot knows his settings");
        bot.ToggleBot();
        await player.Until(() => bot.BotRunning, "it hunts");
        while (Clock.Real - began < length)
        {
            player.Practice.Servers.Refresh(); // nobody here sells what a night takes
            player.Practice.Servers.Ambush();
            await player.Pause(BetweenWolves);
            await watch.Look($"{(Clock.Real - began) / 60:0.0} minutes of hunting");
            if (!bot.BotRunning)
                throw new InvalidOperationException($"The bot has stopped after {(Clock.Real - began) / 60:0.0} minutes");
            // At first he has enough to drink for the way back.
            if (deaths++ < Deaths)
            {
                player.Practice.Servers.StrikeDown();
                await player.Until(() => bot.Mode == ZyrMacroFeature.BotMode.Teleporting, "he has died");
                await player.Until(() => bot is { BotRunning: true, Mode: ZyrMacroFeature.BotMode.Attacking }, "and is back", 60);
            }
            if (first == null && Clock.Real - began > FirstSeconds)
                first = await MemoryNeed.Measure(player);
        }
        bot.ToggleBot();
        if (first is { } before)
            await before.Compare(player);
    });
}
