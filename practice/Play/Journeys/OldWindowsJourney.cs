/*
 * Opens older windows one after another and takes a picture of each. Go closes what it opened
 * before it presses the next key, so the pictures don't overlap; the last window stays open. Where
 * a known text appears it is awaited, elsewhere a pause has to do.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class OldWindowsJourney : Journey
{
    public override string Name => "old-windows";
    public override string Shows => "a server that wants older windows: alchemy, guild, friends, map, and round buttons beside the bag";
    public override string Servers => "OldWindows, Guild, Alchemy";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.Y);
        await player.See("Alchemy");
        await player.Pause(1);
        await player.Picture("alchemy");
        await player.Press(Key.Escape);
        await player.Press(Key.Escape);

        await player.Press(Key.U);
        await player.See("Harvest feast on Sunday");
        await player.Picture("guild");
        await player.Tap("Community");
        await player.Pause(1);
        await player.Picture("friends");
        await player.Press(Key.Escape);

        await player.Press(Key.M);
        // No text of the map is awaited, so this second is what it has to appear before the
        // picture.
        await player.Pause(1);
        await player.Picture("map");
        await player.Press(Key.Escape);

        await player.Press(Key.C);
        await player.Tap("GDR_BTN_SKILL");
        await player.See("GDR_SKILL_BOARD");
        await player.Picture("skills");
    }
}
