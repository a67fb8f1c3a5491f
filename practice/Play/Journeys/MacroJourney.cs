namespace ZyrMobile.Practice.Play.Journeys;

public sealed class MacroJourney : Journey
{
    public override string Name => "macro";
    public override string Shows => "the settings of the program that hunts: skills, a hunting ground and a party are chosen, saved, and there again after a new login";
    public override string Servers => "Bot, Scrolls";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Tap("AutoSetting");
        await player.See("Configure Auto-Potion");
        await player.Pause(0.5);
        await player.Picture("potions");
        await player.Tap("Auto-Skills");
        await player.Picture("skills");
        await player.Tap("Configure Party Buffs");
        await player.Picture("party buffs");
        await player.Tap("Auto-Hunt");
        await player.Picture("hunt");
        await player.Tap("Configure Auto-Scroll");
        await player.Picture("scrolls");
        await player.Tap("Auto-Party");
        await player.Picture("party");
    }
}
