using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class UnlearnJourney : Journey
{
    public override string Name => "unlearn";
    public override string Shows => "levels of a mastery and a skill are given back, by a draught and with the smith's help, and whatever he does ends";
    public override string Servers => "Scrolls";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var me = WorldSteps.World!.Services.Me!;
        await player.Press(Key.I);
        await player.Pause(1);
        await player.Tap("Slot 19");
        await player.Tap("Use");
        await player.See("GDR_SKILLBOARD_MASTERYNAME");
        // The bag behind it has buttons of the same names.
        await player.Press(Key.I);
        await player.Pause(1);
        await player.Picture("learned");

        var (blades, points) = (me.Masteries[257], me.SkillPoints);
        await player.Tap("GDR_SKILLBOARD_BTNLEVUP");
        await player.Tap("GDR_SKLRB_BTN_DOWNGRADE");
        await player.Tap("GDR_SKLRB_BTN_DOWNGRADE");
        await player.Tap("GDR_SKLRB_BTN_RECOVER");
        await player.Picture("mastery");
        await player.Press(Key.Escape);
        await player.Miss("GDR_SKLRB_BTN_OK");
        await player.Tap("GDR_SKILLBOARD_BTNLEVUP");
        await player.Tap("GDR_SKLRB_BTN_DOWNGRADE");
        await player.Tap("GDR_SKLRB_BTN_OK");
        await player.Until(() => me.Masteries[257] == blades - 1 && me.SkillPoints > points, "a level of the mastery went back");

        await player.Tap("GDR_STMS_BTN_LEVELUP");
        await player.Tap("GDR_SKLRB_BTN_DOWNGRADE");
        await player.Tap("GDR_SKLRB_BTN_OK");
        await player.Until(() => !me.Skills.Contains(Names.Skills.Slash), "the skill is forgotten");
        await player.Pause(1);
        await player.Picture("forgotten");

        await player.Press(Key.Escape);
        await player.TalkTo(Names.Objects.Smith);
        await player.Tap("Help me to unlearn.");
        await player.See("GDR_SKILLBOARD_MASTERYNAME");
        await player.Pause(0.5);
        var gold = WorldSteps.World!.Services.Inventory!.Gold;
        await player.Tap("GDR_SKILLBOARD_BTNLEVUP");
        await player.Tap("GDR_SKLRB_BTN_DOWNGRADE");
        await player.Picture("for-gold");
        await player.Tap("GDR_SKLRB_BTN_OK");
        await player.Until(() => me.Masteries[257] == blades - 2 && WorldSteps.World!.Services.Inventory!.Gold < gold, "the smith is paid");
        await player.Press(Key.Escape);
        await player.Miss("GDR_SKILLBOARD_MASTERYNAME");

        // What the game has no window for.
        const byte accepted = 1, unknown = 99;
        player.Practice.Servers.Say(NpcProtocol.OpenResponse, accepted, unknown);
        await player.Until(static () => WorldSteps.World!.Services.IsHeld(Holds.Actions), "the smith does something that nobody sees");
        await player.Press(Key.Escape);
        await player.Until(static () => !WorldSteps.World!.Services.IsHeld(Holds.Actions), "he lets the player go");
    }
}
