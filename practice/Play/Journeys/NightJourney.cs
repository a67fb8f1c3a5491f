/*
 * Lets the bot hunt for the chosen minutes while wolves, deaths, refusals, silence and a lost line
 * trouble it. One loop restocks him, sends wolves, checks that the bot still runs and slays, and
 * now and then strikes him down. The time of the last gain in experience is shared between the
 * loop and an event handler, and serves as the sign of life. Memory is measured once after the
 * first minutes and compared at the end.
 */
using ZyrMobile.Net;
using ZyrMobile.Stage.Game.Macro;

namespace ZyrMobile.Practice.Play.Journeys;

/// <summary>
/// With --minutes 480 a whole night, after which the game must need no more memory than after the first minutes. With
/// --servers FullBags nothing more fits into his bag; with Weapons he shoots, and comes home when his quiver is empty.
/// </summary>
public sealed class NightJourney : Journey
{
    /// <summary>
    /// Seconds of real time, as they are compared with differences of Clock.Real.
    /// </summary>
    const double FirstSeconds = 300, BetweenWolves = 15, BetweenDeaths = 3600, BadSpell = 30, LongestRest = 180;

    /// <summary>Those that come one after the other at first.</summary>
    const int FirstDeaths = 3;

    const uint Quiver = 100, Drinks = 20;

    static ZyrMacroFeature Bot => WorldSteps.World!.Feature<ZyrMacroFeature>()!;

    public override string Name => "night";
    public override string Shows => "the bot hunts for as many minutes as one says, among wolves that nobody can fight; now and then he dies, the server refuses everything, or the line breaks";
    public override string Servers => "Bot";

    public override Task Go(Player player) => Trial.Run(player, async watch =>
    {
        var servers = player.Practice.Servers;
        var (began, length) = (Clock.Real, player.Minutes * 60);
        var (deaths, diedAt, first) = (0, began, default(MemoryNeed?));
        var slainAt = began;
        NoteWhatFalls();
        await player.Until(static () => Bot.Store.Ready, "the bot knows his settings");
        await Begin();
        servers.Tease();
        while (Clock.Real - began < length)
        {
            // Nobody here sells what a night takes.
            servers.Refresh();
            Restock(Names.Objects.Potion, Drinks);
            Restock(Names.Objects.ManaPotion, Drinks);
            Restock(Names.Objects.ReverseScroll, 1);
            servers.Ambush();
            await player.Pause(BetweenWolves);
            await watch.Look($"{(Clock.Real - began) / 60:0.0} minutes of hunting");
            // Looked at once a round, so a bot that gains nothing is noticed at the first look
            // after 180 seconds.
            if (Clock.Real - slainAt > LongestRest)
                throw new InvalidOperationException($"The bot has slain nothing since {(slainAt - began) / 60:0.0} minutes after the start");
            if (!Bot.BotRunning)
            {
                // The one stop allowed is with Weapons on and no arrows left; then he is supplied
                // and started again.
                if (!servers.Switches.Weapons || Count(Names.Objects.Arrows) > 0)
                    throw new InvalidOperationException($"The bot has stopped after {(Clock.Real - began) / 60:0.0} minutes");
                player.Say("his quiver is empty, and he has come home");
                await MakeRoom();
                Restock(Names.Objects.ReturnScroll, 1);
                Restock(Names.Objects.Arrows, Quiver);
                await player.Until(static () => Count(Names.Objects.Arrows) > 0, "he has arrows");
                await Begin();
            }
            // The first three deaths come in successive rounds, and later ones more than an hour
            // after the last.
            if (deaths < FirstDeaths || Clock.Real - diedAt > BetweenDeaths)
            {
                (deaths, diedAt) = (deaths + 1, Clock.Real);
                servers.StrikeDown();
                // A bot that has stopped also ends this wait and the next.
                await player.Until(static () => Bot is { Mode: ZyrMacroFeature.BotMode.Teleporting } or { BotRunning: false }, "he has died", 60);
                await player.Until(static () => Bot is { Mode: ZyrMacroFeature.BotMode.Attacking } or { BotRunning: false }, "and is back", 60);
                // Deaths one and two end the round here. From the third on, the refusals, the
                // silence and the broken line follow.
                if (deaths < FirstDeaths)
                    continue;
                servers.Switches.RefusesAll = true;
                await player.Pause(BadSpell);
                (servers.Switches.RefusesAll, servers.Switches.AnswersNothing) = (false, true);
                await player.Pause(BadSpell);
                servers.Switches.AnswersNothing = false;
                player.Say("the server has refused everything, and then been silent");
                await watch.Cut();
                // The handler hung on the services from before the cut, so it is attached again to
                // the current ones.
                NoteWhatFalls();
                await player.Until(static () => Bot.BotRunning, "it hunts on");
                // The bad spells don't count as time without a kill.
                slainAt = Clock.Real;
            }
            // Happens once, in the first full round after 300 seconds. A shorter run has nothing
            // to compare at the end.
            if (first == null && Clock.Real - began > FirstSeconds)
                first = await MemoryNeed.Measure(player);
        }
        Bot.ToggleBot();
        if (first is { } before)
            await before.Compare(player);

        void NoteWhatFalls() => WorldSteps.World!.Services.ExpGained += (_, _) => slainAt = Clock.Real;

        // It hunts wherever he is taken.
        async Task Begin()
        {
            // This is a switch, so Begin may be called only while the bot stands still; otherwise
            // it would stop it.
            Bot.ToggleBot();
            await player.Until(static () => Bot.BotRunning, "it hunts");
            servers.Summon(Names.Account.Man, Names.Gates.FarHill);
            await player.Arrive("the far hill shows");
        }

        // Loot has filled his bag by now.
        async Task MakeRoom()
        {
            // One place for the return scroll and one for the arrows that are given next.
            const int needed = 2;
            var (world, bag) = (WorldSteps.World!.Services, WorldSteps.World!.Services.Inventory!);
            while (bag.BagSlots.Count(place => bag.Get(place) == null) < needed)
            {
                // The highest occupied slot goes first. The wait below keeps the same slot from
                // being dropped twice.
                var slot = bag.Slots.Keys.Max();
                world.Send(InventoryProtocol.Drop((byte)slot));
                await player.Until(() => bag.Get(slot) == null, "something is thrown away");
            }
        }

        void Restock(uint item, uint count)
        {
            // Gives the full count, not the difference: with 19 drinks left he gets 20 more and
            // has 39, with 20 he gets none.
            if (Count(item) < count)
                servers.Give(item, count);
        }
    });

    /// <summary>
    /// Adds up the stacks: 7 and 5 of the same item make 12, and none makes 0.
    /// </summary>
    static int Count(uint item) => WorldSteps.World!.Services.Inventory!.Slots.Values.Where(each => each.RefItemId == item).Sum(static each => each.Stack);
}
