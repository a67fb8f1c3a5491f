namespace ZyrMobile.Practice.Play.Journeys;

public sealed class CharacterJourney : Journey
{
    public override string Name => "character";
    public override string Shows => "the page about the character; a point makes him stronger, another cleverer";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.C);
        await player.See("GDR_PI_TEXT_LEVEL");
        await player.See("GDR_PI_TEXT_HONOR_STATIC");
        await player.Picture("before");

        var me = WorldSteps.World!.Services.Me!;
        var points = me.StatPoints;
        await player.Tap("GDR_PI_BTN_ADDHP");
        await player.Until(() => me.StatPoints == points - 1, "a point is spent");
        await player.See("21");
        await player.See("62 %");
        await player.Pause(0.3);
        await player.Tap("GDR_PI_BTN_ADDMP");
        await player.Until(() => me.StatPoints == points - 2, "another point is spent");
        await player.Picture("after");
        await player.Press(Key.C);
        await player.Miss("GDR_PI_TEXT_LEVEL");
    }
}
