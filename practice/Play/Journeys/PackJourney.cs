/*
 * Walks through what a server with extra features adds: news, name tags, guild colours, a menu, a
 * shield put on by a button, and a pet's bag that tidies itself. Go closes the news first and then
 * takes the features in turn. For the pet it puts a potion far back in the piglet's bag, so that
 * ordering and giving back can both be seen in the same Items.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class PackJourney : Journey
{
    public override string Name => "pack";
    public override string Shows => "a server with extra features tells what is new, colours names and has a menu of its own";
    public override string Servers => "Pack, Guild, Pets";

    /// <summary>
    /// The place in his inventory where the shield is found once he has it on.
    /// </summary>
    const byte ShieldPlace = 7;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.See("News from Hollowbrook");
        await player.Picture("news");
        await player.Press(Key.Escape);
        await player.Miss("News from Hollowbrook");
        ZyrEntity? queen = null;
        // The tag stands before the name on the plate, so the whole text has to match, not the
        // name alone.
        await player.Until(() => (queen = VillageSteps.Everybody().Find(static one => one.Plate?.Name == $"<May Queen> {Names.People.Neighbour}")) != null, "the neighbour wears her tag");
        // She would stand behind him.
        var way = queen!.Position - VillageSteps.Me.Position;
        // Turns the way to her by a right angle on the ground and takes 0.4 of it. If she stands
        // 10 ahead along Z, the view aims 4 to the side of her.
        Scene.Current.First<ZyrCameraRig>()!.TurnToward(queen.Position + new Vector3(way.Z, 0, -way.X) * 0.4f);
        await player.Pause(0.7);
        await player.Until(static () => VillageSteps.Everybody().Exists(static one => one.Plate is { Guild: not null } plate && plate.GuildColor is { X: < 0.6f, Z: > 0.6f }), "guilds have their colours, too");
        await player.Picture("names");

        await player.Tap("Menu");
        await player.See(ZyrUnderBar.MenuList.SideColumnName);
        await player.Picture("menu");
        await player.Tap("Menu");
        await player.Miss(ZyrUnderBar.MenuList.SideColumnName);
        await player.Tap("Alarm 31011");
        await player.Until(static () => WorldSteps.World!.Services.Inventory!.Get(ShieldPlace)?.RefItemId == Names.Objects.Shield, "the server puts his shield on");
        await player.Miss("Alarm 31011");
        // A pet's bag has buttons that tidy it.
        await player.Call(Names.Objects.Acorns, Names.Objects.Piglet);
        var pets = WorldSteps.World!.Feature<ZyrCosFeature>()!;
        // This one object is held to the end, and the waits below see the bag change through its
        // Items.
        var piglet = pets.Find(VillageSteps.Nearest(Names.Objects.Piglet)!.UniqueId)!;
        // Far enough back that ordering has to move the potions; an empty place 20 later shows
        // that it did.
        const byte faraway = 20;
        WorldSteps.World.Services.Send(CosProtocol.BagToCos(piglet.UniqueId, VillageSteps.PlaceOf(Names.Objects.Potion), faraway));
        await player.Until(() => piglet.Items.ContainsKey(faraway), "the piglet carries potions");
        pets.KeyCommand(CosCommand.Window);
        await player.Pause(0.7);
        await player.Picture("pet");
        await player.Tap("Auto Order");
        await player.Until(() => !piglet.Items.ContainsKey(faraway), "and puts them in order");
        // Whatever it fetches meanwhile ends the move.
        for (var tries = 0; tries < 5 && HasPotions(); tries++)
        {
            // One tap may not be enough, so it is repeated up to five times, a second apart, until
            // no potion is left.
            await player.Tap("Auto Move");
            await player.Pause(1);
        }
        // Fails the journey if the potions are still with the piglet after the tries.
        await player.Until(() => !HasPotions(), "and gives them back");
        await player.Until(static () => Scene.Current.First<StatusBox>() is { Owner.IsActive: true }, "the status box shows");

        bool HasPotions() => piglet.Items.Values.Any(static item => item.RefItemId == Names.Objects.Potion);
    }
}
