/*
 * Raises a mastery on the skill board, learns a skill, runs into the limit on masteries and then
 * strikes a wolf with the new skill. Go is one fixed sequence: a tap is followed by a wait for
 * text on the screen or for a change in the character, and later steps count on the board still
 * being open. At finds a control within one row of the board, and Me reads the character from the
 * running world at each use.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class LearnJourney : Journey
{
    public override string Name => "learn";
    public override string Shows => "a mastery is raised and a skill learned, which goes on the bar and strikes a wolf; a refusal is told";
    public override string Servers => "Wolves=2, MasteryLimit=12";

    const string Icon = "GDR_STMS_SLOT_SKILL", Learn = "GDR_STMS_BTN_LEVELUP";

    static MyCharacter Me => WorldSteps.World!.Services.Me!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.S);
        await player.See("GDR_SKILLBOARD_MASTERYNAME");
        await player.Pause(0.5);
        await player.Tap(await At(player, 1, Icon));
        await player.See("Kingfisher Lv 1");
        await player.Picture("tooltip");

        // The level is read before the first tap because the first question is left with Escape.
        // From level 5 it must end at exactly 6, so an Escape that counted as a yes would show as
        // 7.
        var blades = Me.Masteries[Names.Masteries.Blades];
        await player.Tap("GDR_SKILLBOARD_BTNLEVUP");
        await player.See("GDR_SKLPB_BTN_PRACTICE");
        await player.Picture("mastery");
        await player.Press(Key.Escape);
        await player.Miss("GDR_SKLPB_BTN_PRACTICE");
        await player.Tap("GDR_SKILLBOARD_BTNLEVUP");
        await player.Tap("GDR_SKLPB_BTN_PRACTICE");
        await player.Until(() => Me.Masteries[Names.Masteries.Blades] == blades + 1, "the mastery grows");

        // Read only after the mastery has grown, so that the drop seen below belongs to the skill
        // alone.
        var points = Me.SkillPoints;
        await player.Tap(await At(player, 1, Learn));
        await player.See("GDR_SKLPB_BTN_PRACTICE");
        await player.Picture("skill");
        await player.Tap("GDR_SKLPB_BTN_PRACTICE");
        await player.Until(() => Me.Skills.Contains(Names.Skills.Lunge) && Me.SkillPoints < points, "the skill is learned");

        // His masteries together are as high as they may be.
        await player.Tap("Vale arts");
        await player.See("Mending mastery");
        await player.Tap("GDR_SKILLBOARD_BTNLEVUP");
        await player.Tap("GDR_SKLPB_BTN_PRACTICE");
        await player.See("Your masteries together can't rise any higher.");
        await player.Picture("refused");

        await player.Tap("Arms");
        await player.Pause(0.3);
        await player.Drag(await At(player, 1, Icon), (await player.See("Skill7")).ScreenArea.Center);
        await player.Pause(0.5);
        await player.Drag(await At(player, 1, Icon), (await player.See("Skill8")).ScreenArea.Center);
        await player.Picture("on-the-bar");
        await player.Press(Key.S);
        await player.Miss("GDR_SKILLBOARD_MASTERYNAME");

        var wolf = await player.Spot(Names.Objects.Wolf, "a wolf");
        await player.Choose(wolf);
        // Casts are counted before the tap, so a higher count shows that this tap began one.
        var begun = WorldSteps.World!.Services.MyCastsBegun;
        await player.Tap("Skill8");
        await player.Until(() => WorldSteps.World!.Services.MyCastsBegun > begun, "he strikes");
        await player.Picture("strikes");
    }

    /// <summary>Something at a place of the first line.</summary>
    static async Task<Vector2> At(Player player, int place, string part) =>
        ((UiRect)(await player.See($"Place {place}")).Owner.Find(part)!.Transform).ScreenArea.Center;
}
