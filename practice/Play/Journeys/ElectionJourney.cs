using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class ElectionJourney : Journey
{
    public override string Name => "election";
    public override string Shows => "hands a guild over to the neighbour and wins it back in a vote of its members";

    static Guild Guild => ZyrWorld.MyGuild!;

    public override async Task Go(Player player)
    {
        player.Practice.Servers.Switches.Guild = true;
        await player.ToVillage();
        await player.TalkTo(Names.Objects.Innkeeper);
        await player.Picture("keeper");
        await player.Tap("Somebody else shall lead us.");
        await player.See(Names.People.Neighbour);
        await player.Pause(0.5);
        await player.Tap("GDR_GUILDMASTER_LEAVE_SLOT_CB_SELECT");
        await player.Picture("heirs");
        await player.Press(Key.Escape);
        await player.Miss("GDR_GUILDMASTER_LEAVE_SLOT_CB_SELECT");
        await player.Tap("Somebody else shall lead us.");
        await player.Tap("GDR_GUILDMASTER_LEAVE_SLOT_CB_SELECT");
        await player.Tap("GDR_GUILDMASTER_LEVAE_BTN_OK");
        await player.See("Shall this member lead the guild?");
        await player.Press(Key.Enter);
        await player.See("Somebody else leads the guild now.");
        await player.Until(static () => Guild.Master is { Name: not Names.Account.Man }, "somebody else leads");
        await player.Pause(0.5);
        await player.Press(Key.Enter);

        await player.Tap("We want to elect a leader.");
        await player.See("Shall it begin?");
        await player.Press(Key.Enter);
        await player.See("The vote has begun.");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        await player.Tap("I have come to vote.");
        await player.See("GDR_GUILDMASTER_ELECTION_BTN_OK");
        await player.Pause(0.5);
        await player.Tap("GDR_GUILDMASTER_ELECTION_SLOT_CB_VOTE");
        await player.Picture("candidates");
        await player.Tap("GDR_GUILDMASTER_ELECTION_BTN_OK");
        await player.See("has a new master");
        await player.Picture("elected");
        await player.Until(static () => Guild.IsMaster(Names.Account.Man), "he leads again");
    }
}
