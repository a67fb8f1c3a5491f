using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the player asks for, with the server's answers, and what other players ask him.
public sealed partial class ZyrGuildFeature
{
    const ushort CreatePenalty = 0x4C3C, ExpelMyself = 0x4C1F, NoNoticeTitle = 0x4C22, NoNoticeText = 0x4C23;

    static readonly ushort[] plainAnswers =
    [
        GuildProtocol.DisbandResponse, GuildProtocol.LeaveResponse, GuildProtocol.ExpelResponse, GuildProtocol.LevelUpResponse,
        GuildProtocol.UnionInviteResponse, GuildProtocol.UnionLeaveResponse, GuildProtocol.UnionExpelResponse, GuildProtocol.PermissionsResponse,
        GuildKeeperProtocol.CompensationTakeResponse,
    ];

    readonly AwaitedAnswer payment = new(ZyrConnection.AnswerSeconds);

    /// <summary>Invites the selected player.</summary>
    public void InviteTarget()
    {
        if (!Guild.Exists || invitedAt != null)
            return;
        if (World.Target is not { Kind: SpawnKind.Player, IsMe: false } target)
            return;
        invitedAt = Clock.Real;
        Send(GuildProtocol.Invite(target.UniqueId));
    }

    /// <summary>For what costs the player something each time: whoever presses again before the answer doesn't pay twice.</summary>
    internal void Pay(Packet request)
    {
        if (payment.IsPending)
            return;
        payment.Asked();
        Send(request);
    }

    /// <returns>False when something is missing, which the player was told.</returns>
    public bool SetNotice(string title, string text)
    {
        if (title.Length == 0 || text.Length == 0)
        {
            SayError(title.Length == 0 ? NoNoticeTitle : NoNoticeText);
            return false;
        }
        Send(GuildProtocol.SetNotice(title, text));
        return true;
    }

    /// <summary>Invites the guild of the selected player, or of the rider of the selected pet.</summary>
    public void InviteTargetToUnion()
    {
        var target = World.Target;
        var invitee = UnionProtocol.InviteId(target != null, target?.IsMe == true, target?.Kind == SpawnKind.Player, target?.Kind == SpawnKind.Cos,
            target?.UniqueId ?? 0, target?.Rider?.UniqueId ?? 0);
        if (invitee != 0)
            World.Ask(GuildProtocol.UnionInvite(invitee));
    }

    void HandleAnswers()
    {
        foreach (var opcode in plainAnswers)
            On(opcode, packet => Succeeded(packet));
        foreach (var opcode in (ReadOnlySpan<ushort>)[GuildProtocol.LevelUpResponse, GuildProtocol.DonateResponse, GuildProtocol.GpResponse])
            Observe(opcode, _ => payment.Answered());
        On(GuildProtocol.InviteResponse, packet =>
        {
            invitedAt = null;
            Succeeded(packet);
        });
        On(GuildProtocol.NoticeResponse, packet =>
        {
            if (Succeeded(packet))
                World.Warn(Text("UIIT_MSG_GUILD_COMMON_KNOW_REMIND_UPDATE", "Guild notice has been refreshed."));
        });
        On(GuildProtocol.CreateResponse, OnCreated);
        On(GuildProtocol.DonateResponse, OnPointsGiven);
        On(GuildProtocol.GpResponse, OnPointsGiven);
        On(GuildProtocol.PositionResponse, OnPositionGiven);
        On(GuildProtocol.GrantNameResponse, OnTitleGiven);
        Observe(SimpleQuestionProtocol.Opcode, OnQuestion);
    }

    bool Succeeded(Packet packet)
    {
        var ok = GuildProtocol.ReadResult(packet, out var error);
        if (!ok)
            SayError(error);
        return ok;
    }

    void OnCreated(Packet packet)
    {
        if (!GuildProtocol.TryReadCreateResult(packet, Guild, out var ok, out var error, out var seconds))
            Log.Warning("[ZyrMobile] broken guild creation answer (0xB0F0)");
        else if (ok)
        {
            var text = Fill("UIIT_MSG_GUILD_CREATE_RESULT", "[%s]guild has been created.", Guild.Name);
            World.Notice(text);
            World.Notify(NotifyKind.Notice, text);
        }
        else if (error == CreatePenalty)
            Say("UIIT_MSG_GUILD_SECESSION_PENALTY", "Due to guild leave penalty, guild can be set after [%d]day [%d]hour [%d]minute later.",
                seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60);
        else
            SayError(error);
        Changed();
        keeper.Rewrite();
    }

    void OnPointsGiven(Packet packet)
    {
        if (!GuildProtocol.TryReadDonateResult(packet, out var ok, out var points, out var error))
            return;
        if (ok)
            Say("UIIT_MSG_GUILD_GP_SUBSCRIPION_RESULT", "Contributed [%d]GP.", points);
        else
            SayError(error);
    }

    void OnPositionGiven(Packet packet)
    {
        if (!GuildProtocol.TryReadPositionResult(packet, out var ok, out var id, out var position, out var error))
            return;
        if (!ok)
            SayError(error);
        else if (Guild.Find(id) is { } member)
        {
            member.SiegePosition = position;
            if (PositionText(position) is { Length: > 0 } post)
                Say("UIIT_MSG_FORT_POSITION_GRANT_COMPLETE", "[%s] position is provided to [%s].", member.Name, post);
            else
                Say("UIIT_MSG_FORT_POSITION_REMOVE_COMPLETE", "Position of [%s] is removed.", member.Name);
            Changed(tags: false);
        }
    }

    void OnTitleGiven(Packet packet)
    {
        if (!GuildProtocol.TryReadGrantNameResult(packet, out var ok, out var id, out var title, out var error))
            return;
        if (!ok)
            SayError(error);
        else if (Guild.Find(id) is { } member)
        {
            member.GrantName = title;
            Say("UIIT_MSG_GUILD_NAME_GRANT_RESULT", "You have designated [%s]as [%s].", member.Name, title);
            Changed();
        }
    }
}
