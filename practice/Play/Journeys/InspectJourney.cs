/*
 * Enters the world, chooses the neighbour and opens the window with her equipment, then looks at
 * her sword and switches to the avatar slots and their button back. Go takes its own way in rather
 * than using ToVillage, so it must wait for the world and for her model before she can be chosen.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class InspectJourney : Journey
{
    public override string Name => "inspect";
    public override string Shows => "a look at what the neighbour wears";

    public override async Task Go(Player player)
    {
        await player.ToCharacters();
        await player.EnterWorld();
        // The world can be ready while the loading screen still covers it, so both are awaited.
        await player.Until(static () => Scene.Current.First<ZyrWorld>() is { IsReady: true } && ZyrLoadingScreen.Current == null, "the village shows", 120);
        ZyrEntity? neighbour = null;
        await player.Until(() => (neighbour = Find(Names.People.Neighbour)) is { Model: not null }, "the neighbour stands there");
        await player.Pause(1);

        await player.Choose(neighbour!);
        await player.Tap("GDR_TARGET_ITEM_INFO_BTN");
        await player.See("CIFTargetPlayerEquip");
        await player.Pause(1);
        await player.Picture("equipment");
        await player.Tap("Slot 106");
        await player.Picture("sword");
        await player.Tap("GDR_EQ_BTN_CHANGE_AVATAR_SLOT");
        await player.See("GDR_EQ_BTN_CHANGE_EQUIP_SLOT");
        await player.Picture("avatar");
        await player.Press(Key.Escape);
        await player.Miss("CIFTargetPlayerEquip");
    }

    /// <summary>
    /// Gives the first entity with exactly this name, or null. The list is collected anew at each
    /// call, so repeated checks notice newcomers.
    /// </summary>
    static ZyrEntity? Find(string name)
    {
        List<ZyrEntity> all = [];
        Scene.Current.Collect(all);
        return all.Find(one => one.DisplayName == name);
    }
}
