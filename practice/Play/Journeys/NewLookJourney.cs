/*
 * Uses a scroll to change the character's body. The female figure is tried first and must be
 * turned down, and then the male one is made taller and stouter and accepted. More moves a slider
 * by one tap, and the resulting scale is checked on the character himself.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class NewLookJourney : Journey
{
    const string Figure = "GDR_CHANGE_PLAYER_MODEL_";

    public override string Name => "newlook";
    public override string Shows => "a scroll that gives another body: taller, stouter, and no woman before he undresses";
    public override string Servers => "Scrolls";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.I);
        await player.Pause(1);
        await player.Tap("Slot 18");
        await player.Tap("Use");
        await player.See("CIFChangePlayerModel");
        await player.Pause(1.5);
        await player.Picture("as-he-is");

        await player.Tap(Figure + "FEMALE");
        await player.Pause(1.5);
        await player.Picture("woman");
        await player.Tap(Figure + "OK");
        await player.Pause(0.5);
        // The window is still there after OK, which shows that the change was not accepted.
        await player.See("CIFChangePlayerModel");

        await player.Tap(Figure + "MALE");
        // The taps made here lead to the exact scale awaited below, so another number of rounds
        // needs another value there.
        for (var i = 0; i < 2; i++)
        {
            await More(player, "HEIGHT");
            await More(player, "VOLUME");
        }
        await player.Pause(1.5);
        await player.Picture("stout");
        await player.Tap(Figure + "OK");
        await player.Miss("CIFChangePlayerModel");
        await player.Until(static () => WorldSteps.World!.Services.Me!.Scale == 0x44, "he is taller and stouter");
        await player.Press(Key.I);
        await player.Pause(2);
        await player.Picture("changed");
    }

    /// <summary>Taps the arrow at the end of a slider.</summary>
    static async Task More(Player player, string slider)
    {
        var area = (await player.See($"{Figure}INFO_SLI_{slider}")).ScreenArea;
        // Aims half the slider's height in from its right end: with the end at 300 and a height of
        // 20, at 290.
        await player.Tap(new Vector2(area.Right - area.Height / 2, area.Center.Y));
    }
}
