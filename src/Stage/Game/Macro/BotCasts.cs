using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Casts skills, and leaves those alone that the server refuses.</summary>
sealed class BotCasts(BotContext bot, BotLines lines, BotSkillLists lists, BuffWorld sight) : BotPart(bot)
{
    /// <summary>Seconds that a buff is left alone which does nothing.</summary>
    public const float SkipRefusedBuff = 60;

    public const string NoMpLine = "No enough MP for using skills, trying another skill";

    const string StrRefusal = "SKILL_UPGRADE_REQUIRED_STR_ERROR", IntRefusal = "SKILL_UPGRADE_REQUIRED_INT_ERROR";
    const string RemoveIt = "Remove it from the macro.";

    // Seconds. A refusal belongs to the last skill only within its window.
    const float RefusalWindow = 2, RefusedAttackSpan = 10, BuffSentWait = 1, SkipRefusedAttack = 10;

    readonly MacroUnlandedBuff unlanded = new();
    readonly UnseenRefusals refusals = new();
    readonly MacroWrongTarget wrongTargets = new();

    // The last skill that went out; 0 for none.
    uint sent, refused;
    float sentFirstAt, sentAt, refusedAt;

    // The end is the first one that the server answered a skill with, and when that had gone out: while nothing begins, the bot casts again.
    float actionStartAt = LongAgo, actionEndAt = LongAgo, endedSentAt, statRefusedAt = LongAgo;
    string statNeed = "";

    /// <summary>The last one was a buff, not an attack.</summary>
    public bool SentBuff { get; private set; }

    /// <summary>A buff has just gone out, and may still come.</summary>
    public bool AwaitsBuff => sent != 0 && SentBuff && Now - sentAt < BuffSentWait && sight.IsPending(sent);

    public bool Send(SkillInfo? skill, bool buff, bool party = false)
    {
        // Each try tells a rider to dismount.
        if (skill == null || World.Player is { RidingOn: not null } && !lines.MaySay("rides") || !World.UseSkill(skill))
            return false;
        if (skill.Id != sent)
            (sent, sentFirstAt, actionEndAt) = (skill.Id, Now, LongAgo);
        (sentAt, SentBuff) = (Now, buff);
        if (buff && !party)
            unlanded.Sent(skill.Id);
        else
            unlanded.Clear();
        return true;
    }

    /// <summary>What is refused from now on is no skill.</summary>
    public void Forget()
    {
        sent = 0;
        unlanded.Clear();
    }

    /// <param name="after">Follows the skill's name.</param>
    public void Leave(uint skill, string after)
    {
        Skip(skill, SkipRefusedBuff);
        lines.Warn(lists.NameOf(skill) + after);
    }

    /// <summary>The server refused the last skill on this target.</summary>
    public void LeaveForWrongTarget(uint target)
    {
        if (sent == 0 || !wrongTargets.SkillRefused(sent, target, Now))
            return;
        var skill = sent;
        sight.Skip(skill, SkipRefusedAttack);
        sent = 0;
        lines.Warn($"The server refused {lists.NameOf(skill)} on two monsters (wrong target: check the weapon), skipped for {SkipRefusedAttack} seconds");
    }

    public void CheckRefusals()
    {
        CheckSilentRefusal();
        if (unlanded.Skill is not 0 and var buff && unlanded.Refused(sight.IsPending(buff), Now))
            Leave(buff, $" did not start on the server, skipped for {SkipRefusedBuff} seconds. {RemoveIt}");

        var (cast, action) = refusals.Look(World);
        if (cast && !MacroRefusal.WrongTarget(World.MyCastRefusedError))
            Refused(World.MyCastRefusedError, Now - (float)(Clock.Real - World.MyCastRefusedAt));
        if (action)
            Refused(World.ActionRefusedError, Now - World.SinceActionRefused);
    }

    public void OnActionAnswer(Packet packet)
    {
        const byte started = 1, ended = 2;

        var result = CombatProtocol.ReadActionResponse(packet, out var state, out _);
        if (result == started)
            actionStartAt = Now;
        else if (result == ended && state == 0)
        {
            if (actionEndAt == LongAgo && Now - sentAt <= RefusalWindow)
                (actionEndAt, endedSentAt) = (Now, sentAt);
            unlanded.Ended(Now);
        }
    }

    public void OnCodeNotification(Packet packet)
    {
        if (!CodeNotification.TryRead(packet, out var notice) || notice.Code is not (StrRefusal or IntRefusal))
            return;
        var stat = notice.Code == StrRefusal ? "STR" : "INT";
        statNeed = notice.Arguments is [var first, ..] && int.TryParse(first, out var need) && need > 0 ? $"{need} {stat}" : stat;
        statRefusedAt = Now;
    }

    public override void Rest()
    {
        Forget();
        refusals.Forget();
    }

    public override void End() => wrongTargets.Clear();

    public override void LogOut()
    {
        (sent, refused) = (0, 0);
        (actionStartAt, actionEndAt, statRefusedAt) = (LongAgo, LongAgo, LongAgo);
    }

    void Skip(uint skill, float seconds)
    {
        sight.Skip(skill, seconds);
        if (skill == sent)
            sent = 0;
        if (skill == unlanded.Skill)
            unlanded.Clear();
    }

    void Refused(ushort error, float at)
    {
        if (sent == 0 || at < sentFirstAt || at - sentAt > RefusalWindow || MacroRefusal.NotTheSkill(error) || IsFirstRefusal())
            return;
        var (skill, seconds) = (sent, SentBuff ? SkipRefusedBuff : SkipRefusedAttack);
        sight.Skip(skill, seconds);
        sent = 0;
        if (lines.MaySay("refused"))
            lines.Error($"The server refused {lists.NameOf(skill)} (error 0x{error:X4}), skipped for {seconds} seconds");
    }

    /// <summary>An attack may be refused once: the monster may just have died.</summary>
    bool IsFirstRefusal()
    {
        if (SentBuff)
            return false;
        var again = refused == sent && Now - refusedAt <= RefusedAttackSpan;
        (refused, refusedAt) = (again ? 0 : sent, Now);
        return !again;
    }

    void CheckSilentRefusal()
    {
        if (sent == 0)
            return;
        var stat = MacroRefusal.Stat(sentAt, statRefusedAt, RefusalWindow);
        if (!stat && !MacroRefusal.Silent(sentFirstAt, endedSentAt, actionStartAt, actionEndAt, Now, RefusalWindow))
            return;
        (actionEndAt, statRefusedAt) = (LongAgo, LongAgo);
        if (stat)
            Leave(sent, $" needs {statNeed} (your own points, without items). {RemoveIt}");
        else if (!IsFirstRefusal())
        {
            var skill = sent;
            Skip(skill, SkipRefusedBuff);
            lines.Warn($"The server refused {lists.NameOf(skill)}. {RemoveIt}");
        }
    }
}
