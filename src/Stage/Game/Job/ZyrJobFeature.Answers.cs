/*
 * Handles what the server sends about the job league. Handlers of answers read the packet, stop on
 * a refusal, and then update World.Me, fill a window or tell the player the outcome. Accepted
 * passes the error code of a refusal to Refuse, which finds its text and the places to show it.
 * OnUpdate has no acceptance to test and reports the progress instead. JobChanged has to follow
 * the writes to the character, since the talk and the pages are redrawn from them.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the league answers, and what the player is told of it.
public sealed partial class ZyrJobFeature
{
    const uint RefusalColor = SystemMessageRules.ColorSystem;

    void OnJoined(Packet packet)
    {
        // Accepted runs before the test for a character, so a refusal is told even while World.Me
        // is null.
        if (!JobProtocol.ReadJoin(packet, out var answer) || !Accepted(answer) || World.Me is not { } me)
            return;
        (me.JobType, me.JobLevel, me.JobExp) = (answer.Job, answer.Level, answer.Experience);
        JobChanged();
        ZyrGameGuideFeature.Trigger(EventGuideTable.KindJob, answer.Job);
        Tell("UIIT_MSG_JOBGUILD_JOIN_COMPELET", "Joined the job league.");
    }

    void OnLeft(Packet packet)
    {
        if (!JobProtocol.ReadLeave(packet, out var answer) || !Accepted(answer) || World.Me is not { } me)
            return;
        (me.JobType, me.JobLevel, me.JobExp, me.JobAlias) = (JobProtocol.NoJob, 0, 0, "");
        JobChanged();
        Tell("UIIT_MSG_JOBGUILD_WITHD_COMPELET", "Left the job league.");
    }

    void OnAlias(Packet packet)
    {
        if (!JobProtocol.ReadAlias(packet, out var answer) || !Accepted(answer))
            return;
        // A check only hands the name on to the alias window; the character's own alias changes
        // with a registration alone.
        if (answer.Kind == JobProtocol.AliasCheck)
            alias?.Checked(answer.Alias);
        else if (answer.Kind == JobProtocol.AliasRegister && World.Me is { } me)
        {
            // The old alias decides the wording, so it has to be read before it is overwritten
            // below: an empty one means created, any other means changed.
            if (string.IsNullOrEmpty(me.JobAlias))
                Tell("UIIT_MSG_ALIAS_CREATE_COMPLETE", "Alias has been created.");
            else
                Tell("UIIT_MSG_ALIAS_MODIFY_COMPLETE", "Alias has been changed.");
            me.JobAlias = answer.Alias;
            JobChanged();
        }
    }

    void OnOutcome(Packet packet)
    {
        const string collectKey = "UIIT_STT_NPC_CHATTING_HUNTERMENU_OUTCOME";

        if (!JobProtocol.ReadOutcome(packet, out var answer) || !Accepted(answer))
            return;
        var gold = GoldText.Format((long)answer.Gold);
        // Collecting is the second step. An ask opens a talk page with the amount, and its one
        // option, left out when the gold is 0, sends the request whose answer lands here.
        if (answer.Kind == JobProtocol.OutcomeCollect)
        {
            World.Me?.JobReward = answer.Gold;
            World.NpcWindow?.Close(tellServer: true);
            World.SystemLine(PageKit.Printf(Say("UIIT_MSG_OUTCOM_COMPLETE", "A reward of [%s]gold has been received."), gold), JobProtocol.SystemType);
        }
        else if (answer.Kind == JobProtocol.OutcomeAsk)
            World.NpcWindow?.ShowTalk(PageKit.Printf(Say("UIIT_STT_OUTCOME_WINDOW", "[%s] [%s]"), World.Me?.Name, gold), answer.Gold == 0 ? [] :
                [(Say(collectKey, "Collect this week's outcome"), () => SendToNpc(static npc => JobProtocol.Outcome(npc, JobProtocol.OutcomeCollect)))]);
    }

    void OnRanking(Packet packet)
    {
        // Reading stores the rows in the shared rankings, where OpenRanking picks them up now and
        // ShowRanking finds them later.
        if (JobProtocol.ReadRanking(packet, rankings, out var answer) && Accepted(answer))
            OpenRanking(answer.Job, answer.Kind);
    }

    void OnPreviousJobs(Packet packet)
    {
        // The index is the job's number less one, so the highest job gives the length: traders lie
        // at 0, hunters at 2.
        var records = new JobRecord[JobProtocol.Hunter];
        if (JobProtocol.ReadPreviousJob(packet, out var answer, records) && Accepted(answer) && World.Windows() is { } windows)
            (previous ??= new(windows, Needed)).Open(records, World.Me is { } me ? World.Data?.GetObject(me.RefObjId)?.Country ?? 0 : 0);
    }

    void OnUpdate(Packet packet)
    {
        if (World.Me is not { } me || !JobProtocol.ReadUpdate(packet, out var now))
            return;
        // Kept before the overwrite, because TellProgress compares the old level and experience
        // with the new.
        var before = (me.JobLevel, me.JobExp);
        (me.JobLevel, me.JobExp) = (now.Level, now.Experience);
        pages()?.RefreshShown();
        TellProgress(me, before);
    }

    void TellProgress(MyCharacter me, (byte Level, uint Exp) before)
    {
        Func<string, string?> text = key => World.Data?.Names?.Get(key);
        // The level notice needs the country from the character's row and is left out without it;
        // the experience line below is tried either way.
        if (World.Data?.GetObject(me.RefObjId) is { } row)
            World.Warn(NoticeProtocol.JobLevelUpText(new() { Text = text }, me.JobType, row.Country, before.Level, me.JobLevel));
        if (ExpMessages.JobExp(me.JobType, before, (me.JobLevel, me.JobExp), World.Data?.Levels ?? new(), text) is { } line)
            World.SystemLine(line.Text, line.Type);
    }

    /// <summary>What the official offers follows the job, and so does the character's page.</summary>
    void JobChanged()
    {
        World.NpcWindow?.RewriteMain();
        pages()?.RefreshShown();
    }

    bool Accepted(JobAnswer answer)
    {
        if (!answer.Ok)
            Refuse(answer.Error);
        return answer.Ok;
    }

    void Refuse(ushort code)
    {
        // A code that has no text key is passed over without a word to the player.
        if (JobMessages.Key(code) is not { } key)
            return;
        var (text, display) = (Say(key, key), JobMessages.Display(code));
        // The display is a set of flags, so one refusal can appear as a warning and as a system
        // line at once.
        if (display.HasFlag(MessageDisplay.Warning))
            World.Warn(text);
        if (display.HasFlag(MessageDisplay.SystemLine))
            World.SystemLine(text, RefusalColor);
    }

    void Tell(string key, string fallback) => World.SystemLine(Say(key, fallback), JobProtocol.SystemType);
}
