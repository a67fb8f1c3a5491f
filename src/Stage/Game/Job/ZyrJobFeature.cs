/*
 * Runs the player's dealings with a job official. Attached registers the packet handlers and gives
 * the talk window OptionsOf; a picked option goes through Choose, which asks a question, opens a
 * window or sends a request to the current partner. Answers update World.Me and the stored
 * rankings, and windows are built on first need and reused until Detached disposes them. Questions
 * and the alias window close with the talk, while the other windows may outlast it but not a
 * teleport.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The league of traders, thieves and hunters: joining it, a name for the work, its rankings and rewards.</summary>
/// <param name="pages">The pages about the character, which show his job.</param>
public sealed partial class ZyrJobFeature(Func<ZyrPagesFeature?> pages) : WorldFeature
{
    readonly JobRanking rankings = new();
    ZyrSimpleQuestionBox? question;
    JobAliasWindow? alias;
    JobRankWindow? activity;
    JobContributionWindow? contributions;
    JobPreviousWindow? previous;

    /// <summary>
    /// Worked out from the character's level at each read, so the price named in a question is the
    /// current one; without a character the level counts as 0.
    /// </summary>
    public ulong AliasFee => JobProtocol.AliasFee(World.Me?.Level ?? 0);

    /// <summary>
    /// Built anew at each read, with null for a window not yet made, so callers must skip nulls.
    /// The question box is not among them and is closed apart.
    /// </summary>
    GameWindow?[] Windows => [alias, activity, contributions, previous];

    /// <summary>Asks the server whether an alias is free, if it could be one.</summary>
    /// <param name="free">The last one that the server called free.</param>
    public void CheckAlias(string? typed, string? free)
    {
        // Only a name that passes goes to the server. One that breaks the rules is refused here
        // with the same messages as a server's refusal, and any other step does nothing.
        switch (JobProtocol.CheckAlias(typed, free, Lobby.CharacterCreateScreen.NameFilter(ClientFiles.Files).IsAllowed))
        {
            case AliasStep.Send:
                SendToNpc(npc => JobProtocol.Alias(npc, JobProtocol.AliasCheck, typed));
                break;
            case AliasStep.NotRule:
                Refuse(JobMessages.AliasNotRule);
                break;
        }
    }

    /// <summary>Nobody can be asked for anything after the talk with the official has ended.</summary>
    public override void Tick(float deltaTime)
    {
        // Only a talk window that exists and has no partner matches; a missing window leaves the
        // questions alone.
        if (World.NpcWindow is { Npc: null })
            CloseQuestions();
    }

    protected override void Attached()
    {
        On(JobProtocol.JoinAnswer, OnJoined);
        On(JobProtocol.LeaveAnswer, OnLeft);
        On(JobProtocol.AliasAnswer, OnAlias);
        On(JobProtocol.OutcomeAnswer, OnOutcome);
        On(JobProtocol.RankingAnswer, OnRanking);
        On(JobProtocol.PreviousJobAnswer, OnPreviousJobs);
        Observe(JobProtocol.Update, OnUpdate);
        Listen(() => World.Teleported += CloseAll, () => World.Teleported -= CloseAll);
        if (World.NpcWindow is { } talk)
        {
            Listen(() => talk.JobHandler = OptionsOf, () => talk.JobHandler = null);
            // Also when he turns to somebody else, who would get the answer.
            Listen(() => talk.Hidden += CloseQuestions, () => talk.Hidden -= CloseQuestions);
        }
    }

    protected override void Detached()
    {
        question?.Close();
        foreach (var window in Windows)
            window?.Dispose();
        (question, alias, activity, contributions, previous) = (null, null, null, null, null);
        // ShowRanking sends nothing for a ranking it already holds, so clearing is what makes the
        // next stay ask afresh.
        rankings.Clear();
    }

    void CloseQuestions()
    {
        question?.Close();
        alias?.Close();
    }

    void CloseAll()
    {
        question?.Close();
        foreach (var window in Windows)
            window?.Close();
    }

    /// <summary>
    /// As an iterator it runs only when the result is enumerated, and so reads the job and alias of
    /// that moment. An option without a text key is left out.
    /// </summary>
    IEnumerable<(string, Action?)> OptionsOf(ZyrEntity npc, int branch)
    {
        var options = new List<JobOption>();
        // Without a character the list stays empty and nothing is offered.
        if (World.Me is { } me)
            JobProtocol.NpcOptions((byte)branch, me.JobType, !string.IsNullOrEmpty(me.JobAlias), World.Data?.GetObject(npc.RefObjId)?.CodeName, options);
        foreach (var option in options)
            if (JobProtocol.OptionKey(option.Option, option.Job) is { } key)
                yield return (Say(key, key), () => Choose(option));
    }

    void Choose(JobOption option)
    {
        // Joining and leaving test the job again, since it may have changed after the option was
        // listed; a mismatch does nothing.
        switch (option.Option)
        {
            case JobProtocol.OptionJoin when World.Me is { JobType: JobProtocol.NoJob }:
                AskJoin(option.Job);
                break;
            case JobProtocol.OptionLeave when World.Me is { JobType: not JobProtocol.NoJob }:
                AskLeave();
                break;
            case JobProtocol.OptionAliasCreate or JobProtocol.OptionAliasModify:
                OpenAlias(option.Option == JobProtocol.OptionAliasModify);
                break;
            case JobProtocol.OptionActivityRank:
                ShowRanking(option.Job, JobProtocol.RankActivity);
                break;
            case JobProtocol.OptionContributionRank:
                ShowRanking(option.Job, JobProtocol.RankContribution);
                break;
            case JobProtocol.OptionOutcome:
                SendToNpc(static npc => JobProtocol.Outcome(npc, JobProtocol.OutcomeAsk));
                break;
            case JobProtocol.OptionPreviousJob:
                SendToNpc(JobProtocol.PreviousJob);
                break;
            case JobProtocol.OptionShrineReputation:
                SendToNpc(ReputationProtocol.FromNpc);
                break;
        }
    }

    void OpenAlias(bool isChange)
    {
        if (alias is { IsOpen: true } || World.Windows() is not { } windows)
            return;
        // IsChange is given at construction, so going from creating to changing takes a new
        // window. With no window yet, null differs from both true and false, so the first one is
        // built here too.
        if (alias?.IsChange != isChange)
        {
            alias?.Dispose();
            alias = new(windows, this, isChange);
        }
        alias.Open();
    }

    /// <summary>Each ranking is asked for once in a stay.</summary>
    void ShowRanking(byte job, byte kind)
    {
        if (rankings.Has(job, kind))
            OpenRanking(job, kind);
        else
            SendToNpc(npc => JobProtocol.Ranking(npc, job, kind));
    }

    void OpenRanking(byte job, byte kind)
    {
        if (World.Windows() is not { } windows)
            return;
        // One window serves the activity of all jobs and another the contributions, because Open
        // hands over the job together with its rows.
        if (kind == JobProtocol.RankActivity)
            (activity ??= new(windows, Needed)).Open(job, rankings.Rows(job, kind));
        else
            (contributions ??= new(windows, () => World.Me)).Open(job, rankings.Rows(job, kind));
    }

    /// <summary>
    /// Yields 0 while there are no pages, so whoever measures progress against it must be ready for
    /// a 0.
    /// </summary>
    long Needed(byte job, int level) => pages()?.Levels.JobExpToNext(job, level) ?? 0;

    /// <summary>Requests go to whoever the player talks with.</summary>
    void SendToNpc(Func<uint, Packet> request)
    {
        // The partner is read at sending, not when a question was asked. A yes after the talk has
        // ended sends nothing, and one after a change of partner would reach the new one, hence
        // the closing on Hidden.
        if (World.NpcWindow?.Npc is { } npc)
            World.Send(request(npc.UniqueId));
    }

    string Say(string key, string fallback) => World.Text(key, fallback) ?? fallback;
}
