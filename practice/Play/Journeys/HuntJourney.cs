/*
 * Leaves the hunting to the bot and watches from outside whether it does its work. Go turns it on
 * with one tap and then waits for signs of it: his attack state, more pelts and fewer potions in
 * the bag, and the bot's own mode. Midway the practice server strikes him down, so that the way to
 * town and back is tested as well, and a last tap on the same icon must stop the bot.
 */
using ZyrMobile.Net;
using ZyrMobile.Stage.Game.Macro;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class HuntJourney : Journey
{
    public override string Name => "hunt";
    public override string Shows => "the bot hunts wolves by itself, picks up, drinks, dies once and comes back, and stops when it is told to";
    public override string Servers => "Bot, Wolves=3";

    static ZyrMacroFeature Bot => WorldSteps.World!.Feature<ZyrMacroFeature>()!;
    static Inventory Bag => WorldSteps.World!.Services.Inventory!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Until(static () => Bot.Store.Ready, "his settings are there");
        // Both counts have to be taken before the bot starts, because the later waits compare with
        // them: with 2 pelts now, a third must turn up.
        var (pelts, drinks) = (Count(Names.Objects.Pelt), Count(Names.Objects.ManaPotion));
        await player.Tap("MacroIcon");
        await player.Until(static () => Bot is { SkillsOn: true, HuntOn: true }, "the bot hunts");
        await player.Until(static () => ZyrCombatFeature.InAttackState(VillageSteps.Me.UniqueId), "it strikes");
        await player.Picture("hunts");
        await player.Until(() => Count(Names.Objects.Pelt) > pelts, "it has slain a wolf and taken the pelt", 60);
        await player.Until(() => Count(Names.Objects.ManaPotion) < drinks, "it drinks", 60);
        await player.Picture("loot");

        player.Practice.Servers.StrikeDown();
        await player.Until(static () => VillageSteps.Me.Dead, "he falls");
        await player.Picture("falls");
        // Teleporting is a passing mode, awaited first so that the village seen next is the one
        // the bot brought him to, and the hunting mode after it is a new one.
        await player.Until(static () => Bot.Mode == ZyrMacroFeature.BotMode.Teleporting, "the bot has taken him to town", 60);
        await player.SeeVillage();
        // Either mode counts as hunting, as the bot may renew its buffs before it attacks.
        await player.Until(static () => Bot.Mode is ZyrMacroFeature.BotMode.Attacking or ZyrMacroFeature.BotMode.Buffing, "and back to the hunt", 60);
        player.Practice.Servers.Ambush();
        await player.Until(static () => ZyrCombatFeature.InAttackState(VillageSteps.Me.UniqueId), "where it strikes again");
        await player.Picture("back");

        await player.Tap("MacroIcon");
        await player.Until(static () => !Bot.BotRunning, "it stops when it is told to");
        await player.Picture("stops");
    }

    /// <summary>
    /// Adds up the stacks of all slots that hold the item, so 3 in one slot and 2 in another give
    /// 5, and none gives 0.
    /// </summary>
    static int Count(uint item) => Bag.Slots.Values.Where(each => each.RefItemId == item).Sum(static each => each.Stack);
}
