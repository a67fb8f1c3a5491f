/*
 * Applies what the server reports about guild wars to the book of wars, and tells the player.
 * OnUpdate reads one packet, changes Book by its kind and finishes with RaiseChanged, unless a
 * case returns early because nothing changed. An Ending update arms endsAt and toldSeconds; from
 * then on CountDown, which Tick also calls, warns once per second until the time is up or
 * StopCountdown disarms it. EndWar and NoAnswer also close boxes whose question no longer matters.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the server tells of the wars.
public sealed partial class ZyrGuildWarFeature
{
    void OnUpdate(Packet packet)
    {
        if (!GuildWarProtocol.TryReadUpdate(packet, out var update))
        {
            Log.Warning("[ZyrMobile] broken guild war update (0x38F5)");
            return;
        }
        // Whoever is out of his guild, on whatever way, is out of its wars.
        if (!MyGuild.Exists)
            update = new(GuildWarUpdateKind.Left);
        // Null when the book doesn't hold this war, so each case below has to cope with that.
        var war = Book.Get(update.WarId);
        switch (update.Kind)
        {
            case GuildWarUpdateKind.None or GuildWarUpdateKind.Refused:
                return;
            case GuildWarUpdateKind.Left:
                Book.Clear();
                StopCountdown();
                break;
            case GuildWarUpdateKind.Began:
                // Id 0 names no war here, so nothing is added or announced.
                if (update.WarId == 0)
                    return;
                Book.Add(update.War, update.Name, MyGuildId);
                World.Warn(Fill("UIIT_MSG_GUILDWAR_GOTOWAR", "The war between [%s]guild and [%s]guild has now started.", MyGuildName, update.Name));
                break;
            case GuildWarUpdateKind.Ending:
                if (war == null)
                    return;
                World.NoteBox(Fill("UIIT_CTL_GUILDWAR_ENDCOUNT", "The war between [%s]guild and [%s]guild is to close in a minute.", MyGuildName, war.EnemyName));
                (Book.Ending, endsAt, toldSeconds) = (true, Clock.Real + GuildWarRules.EndCountdownSeconds, GuildWarRules.EndCountdownSeconds + 1);
                // Tells the first second at once. toldSeconds starts one above the full count:
                // with 60 seconds, 60 is below 61 and gets through.
                CountDown();
                break;
            case GuildWarUpdateKind.Ended:
                EndWar(war, update);
                break;
            case GuildWarUpdateKind.Kill:
                World.Warn(GuildWarProtocol.ApplyKill(Book, update, MyGuild.Find(update.MemberId),
                    Text("UIIT_MSG_GUILDWAR_KILLNEWS", "[%s]killed [%s]or [%s]'s belonging.")));
                break;
            case GuildWarUpdateKind.Time:
                // A value too large for an int stops at int.MaxValue instead of wrapping to a
                // negative time.
                war?.SecondsLeft = int.CreateSaturating(update.Value);
                break;
            case GuildWarUpdateKind.Renamed:
                Book.FindByEnemy(update.GuildId)?.EnemyName = update.Name ?? "";
                break;
            case GuildWarUpdateKind.NoAnswer:
                NoAnswer(update.Name);
                break;
            case GuildWarUpdateKind.CannotAccept:
                World.NoteBox(Text("UIIT_MSG_GUILDWAR_SUGGESTIONS_01", "If the leader of guild doesn't have guild war points to spend,") + '\n'
                    + Text("UIIT_MSG_GUILDWAR_SUGGESTIONS_02", "You can't accept the war proposal."));
                break;
        }
        RaiseChanged();
    }

    /// <summary>
    /// The message needs the enemy's name from the record, so it comes before the removal. Without
    /// a record it is left out, but the cleaning up still happens.
    /// </summary>
    void EndWar(GuildWarRecord? war, in GuildWarUpdate update)
    {
        ZyrCombatFeature.LeaveWar();
        if (war != null)
            World.NoteBox(update.Winner == MyGuildId
                ? Fill("UIIT_MSG_GUILDWAR_WINERGUILD", "Won the war against [%s]guild", war.EnemyName)
                : Fill("UIIT_MSG_GUILDWAR_LOSEGUILD", "Lost the war against [%s]guild", war.EnemyName));
        Book.Remove(update.WarId);
        StopCountdown();
        if (endAsked == update.WarId)
            CloseEndBox();
    }

    /// <summary>The other guild's time to answer, or ours, ran out.</summary>
    void NoAnswer(string? name)
    {
        // A late yes would answer whatever is asked next.
        if (request is { IsOpen: true, Mode: GuildWarRequestWindow.ModeAgree })
            request.Close();
        else if (Book.RequestState == GuildWarRules.Waiting)
            SayBoth(Fill("UIIT_MSG_GUILDWARERR_REQUISITION_TIME_OUT", "The leader of the selected guild is not responding.", name));
        // Both ways end here, so a new request can start from a clean state.
        Book.RequestState = GuildWarRules.Idle;
    }

    void CountDown()
    {
        if (endsAt is not { } end)
            return;
        // Rounded up: 2.3 seconds left are told as 3, and 0 comes only when the time has really
        // run out.
        var left = (int)Math.Ceiling(end - Clock.Real);
        if (left >= toldSeconds)
            return;
        toldSeconds = left;
        if (left > 0)
        {
            countdown = Fill("UIIT_MSG_GUILDWAR_END_COUNTDOWN", "Until the end of war (%d seconds left)", left);
            World.Warn(countdown);
            return;
        }
        // Clears endsAt, so the next frames return at the top. The war itself stays in the book
        // until an update removes it.
        StopCountdown();
        RaiseChanged();
    }
}
