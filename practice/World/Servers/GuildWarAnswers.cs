using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Wars with the one guild that is there for it. Its master agrees to everything, and a war that shall end does so after a minute;
/// one whose time is over or whose goal is reached ends by itself. Both stake the same: the winner gets it all, and
/// peace or a draw gives each his own back. He declares war himself on whoever tells the neighbour "war".
/// </summary>
sealed class GuildWarAnswers(GuildAnswers guilds, Offers offers) : ISubject
{
    const byte Accepted = 1;
    public const uint EnemyId = 900;
    const uint OfferedStake = 500;
    const byte OfferedGoal = 1;
    const ushort UnknownGuild = 0x4C25, NotEnoughGold = 0x4C0C;

    static readonly TimeSpan countdown = TimeSpan.FromSeconds(GuildWarRules.EndCountdownSeconds);

    uint lastWar;

    static uint OfferedPeriod => GuildWarRules.PackPeriod(0, 2, 3);

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(GuildWarProtocol.Request, Declare);
        server.OnPlayer(GuildWarProtocol.EndRequest, End);
    }

    /// <summary>A moment passes in all wars.</summary>
    public void Live()
    {
        var now = ServerTime.UtcNow;
        foreach (var guild in guilds.All)
            foreach (var war in guild.Wars.Values.ToArray())
                if (war.IsDecided || war.Closes <= now || war.Ends <= now)
                    Finish(guild, war);
                else if (war.Closes == null && war.Ends <= now + countdown)
                    Close(guild, war, war.Ends.Value);
    }

    /// <summary>The other guild declares war.</summary>
    public void Offer(ServerClient client)
    {
        if (client.Character is not { } who || guilds.GuildOf(who) is not { Wars.Count: 0 })
            return;
        offers.AskPlayer(client, GuildWarProtocol.BuildRequest(Names.People.HostileGuild, OfferedGoal, OfferedPeriod, OfferedStake), yes =>
        {
            if (!yes || guilds.GuildOf(who) is not { Wars.Count: 0 } guild)
                return;
            if (who.Belongings.Gold < OfferedStake)
                GuildAnswers.Refuse(client, GuildWarProtocol.Request, NotEnoughGold);
            else
                Begin(client, who, guild, OfferedPeriod, OfferedGoal, OfferedStake);
        });
    }

    void Declare(ServerClient client, PracticeCharacter who, Packet request)
    {
        var name = request.ReadAscii();
        request.ReadUInt8();
        var (period, goal, gold) = (request.ReadUInt32(), request.ReadUInt8(), request.ReadUInt32());
        if (guilds.GuildOf(who) is not { } guild || name != Names.People.HostileGuild || guild.Wars.Count > 0)
        {
            GuildAnswers.Refuse(client, GuildWarProtocol.Request, UnknownGuild);
            return;
        }
        if (who.Belongings.Gold < gold)
        {
            GuildAnswers.Refuse(client, GuildWarProtocol.Request, NotEnoughGold);
            return;
        }
        client.Send(GuildWarProtocol.RequestResponse, Accepted);
        Begin(client, who, guild, period, goal, gold);
    }

    void Begin(ServerClient client, PracticeCharacter who, PracticeGuild guild, uint period, byte goal, uint gold)
    {
        who.Belongings.Gold -= gold;
        client.Send(Notices.Gold(who));
        GuildWarRules.UnpackPeriod(period, out var days, out var hours, out var tens);
        DateTime? ends = period == GuildWarRules.Unlimited ? null : ServerTime.UtcNow + new TimeSpan(days, hours, tens * 10, 0);
        var war = guild.Wars[++lastWar] = new(lastWar, EnemyId, Names.People.HostileGuild, goal, gold, ends);
        var begun = PracticeGuild.Update(GuildWarProtocol.KindBegan);
        war.Write(begun, guild.Id);
        guilds.Tell(guild, begun);
    }

    /// <summary>Somebody has done harm to the guild that his own is at war with.</summary>
    /// <param name="isLoss">They have done it to him.</param>
    public static void Score(GuildAnswers guilds, PracticeGuild guild, GuildMember member, string other, uint points, bool isLoss = false)
    {
        if (guild.Wars.Values.FirstOrDefault(static war => war.EnemyId == EnemyId) is not { } war)
            return;
        if (isLoss)
            (war.Theirs, member.Record56) = (war.Theirs + points, member.Record56 + 1);
        else
            (war.Ours, member.Record48, member.Record52) = (war.Ours + points, member.Record48 + points, member.Record52 + 1);
        var kill = PracticeGuild.Update(GuildWarProtocol.KindKill, isLoss ? GuildWarProtocol.SideEnemy : GuildWarProtocol.SideMine);
        kill.WriteUInt32Array<uint>([war.Id, points, member.Id]);
        kill.WriteAscii(other);
        guilds.Tell(guild, kill);
    }

    void End(ServerClient client, PracticeCharacter who, Packet request)
    {
        if (guilds.GuildOf(who) is not { } guild || !guild.Wars.TryGetValue(request.ReadUInt32(), out var war))
        {
            GuildAnswers.Refuse(client, GuildWarProtocol.EndRequest, UnknownGuild);
            return;
        }
        client.Send(GuildWarProtocol.EndResponse, Accepted);
        war.IsPeace = true;
        Close(guild, war, ServerTime.UtcNow + countdown);
    }

    void Close(PracticeGuild guild, PracticeWar war, DateTime at)
    {
        war.Closes ??= at;
        guilds.Tell(guild, PracticeGuild.Update(GuildWarProtocol.KindEnding, BitConverter.GetBytes(war.Id)));
    }

    void Finish(PracticeGuild guild, PracticeWar war)
    {
        guild.Wars.Remove(war.Id);
        var winner = war.Ours >= war.Theirs ? guild.Id : EnemyId;
        if (war.Ours == war.Theirs || war.IsPeace && !war.IsDecided)
            guild.Spoils += war.Gold;
        else if (winner == guild.Id)
            guild.Spoils += 2 * war.Gold;
        guilds.Tell(guild, PracticeGuild.Update(GuildWarProtocol.KindEnded, [.. BitConverter.GetBytes(war.Id), .. BitConverter.GetBytes(winner)]));
    }
}
