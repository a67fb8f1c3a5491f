namespace ZyrMobile.Practice.Play.Journeys;

public sealed class PagesJourney : Journey
{
    public override string Name => "pages";
    public override string Shows => "the pages about the character, his skills and his actions";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.C);
        await player.See("GDR_PI_TEXT_LEVEL");
        await player.Pause(0.5);
        await player.Picture("character");
        await player.Press(Key.S);
        await player.See("GDR_SKILL_TEXT_SP_NUM");
        await player.Pause(0.5);
        await player.Picture("skills");
        await player.Press(Key.A);
        await player.See("GDR_ACTION_SLOT_100");
        await player.Pause(0.5);
        await player.Picture("actions");
        await player.Press(Key.Escape);
        await player.Miss("GDR_ACTION_SLOT_100");
    }
}
