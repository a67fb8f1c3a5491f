namespace ZyrMobile.Practice.Play.Journeys;

public sealed class PackJourney : Journey
{
    public override string Name => "pack";
    public override string Shows => "a server with extra features tells what is new, colours names and has a menu of its own";
    public override string Servers => "Pack, Guild";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.See("News from Hollowbrook");
        await player.Pause(0.5);
        await player.Picture("news");
        await player.Press(Key.Escape);
        await player.Miss("News from Hollowbrook");
        ZyrEntity? queen = null;
        await player.Until(() => (queen = VillageSteps.Everybody().Find(static one => one.Plate?.Name == $"<May Queen> {Names.People.Neighbour}")) != null, "the neighbour wears her tag");
        await player.LookFromTheSide(queen!);
        await player.Picture("names");

        await player.Tap("Menu");
        await player.See(ZyrUnderBar.MenuList.SideColumnName);
        await player.Pause(0.5);
        await player.Picture("menu");
        await player.Tap("Menu");
        await player.Miss(ZyrUnderBar.MenuList.SideColumnName);
        await player.Until(static () => Scene.Current.First<StatusBox>() is { Owner.IsActive: true }, "the status box shows");
    }
}
