/*
 * Lets points be spent by the automatic buttons: first on a mastery, then on its skills, last on
 * strength. The order matters, since the skills are learned once the mastery has reached his
 * level. Each step waits for the character's own values to change and not for a picture.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class RaisedAloneJourney : Journey
{
    public override string Name => "raised-alone";
    public override string Shows => "points are spent by themselves: on a mastery, after a question on its skills, and on strength";
    public override string Servers => "AutoUp";

    static MyCharacter Me => WorldSteps.World!.Services.Me!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.S);
        await player.Tap("Auto Mastery #300");
        await player.Until(static () => Me.Masteries[Names.Masteries.Blades] == Me.Level, "the mastery grows as high as he is");
        await player.Tap("Auto Skill #301");
        await player.See("Auto Skill learns");
        await player.Picture("question");
        // Taken before the answer, so that what is learned afterwards can be told from what he
        // knew.
        var known = Me.Skills.Count;
        await player.Tap("Yes");
        await player.Until(() => Me.Skills.Contains(Names.Skills.Slash + 2) && Me.Skills.Contains(Names.Skills.Footing + 1) && Me.Skills.Count > known, "he learns all that he can");
        await player.Pause(1);
        await player.Picture("learned");

        await player.Press(Key.C);
        var strength = VillageSteps.MyHealth.Most;
        await player.Tap("Auto STR #1000");
        // Points that are gone could have been spent on something else; the higher health shows
        // that they went into strength.
        await player.Until(() => Me.StatPoints == 0 && VillageSteps.MyHealth.Most > strength, "he grows strong");
        await player.Picture("strong");
    }
}
