/*
 * Keeps track of who has registered for which event and takes or returns the fee. Registering for
 * the sack race starts a timer that opens the race to him; entering uses up that opening, sends
 * him to the field and, after another delay, puts the prize in his chest. Two sets hold the state,
 * and a player must be in the first before he gets into the second.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Events for which one registers with the juggler. The sack race begins soon after, and its winner finds a prize in his chest.</summary>
sealed class RegisterAnswers(Village village, EnterAnswers enter, ChestAnswers chests) : ISubject
{
    const byte Closed = 0, Open = 1, Running = 2;
    const uint AsksFee = 0, AtOnce = 1, ShowsPage = 4;

    static readonly TimeSpan UntilRace = TimeSpan.FromSeconds(3), Race = TimeSpan.FromSeconds(4);

    readonly HashSet<(PracticeCharacter, uint)> registered = [];
    /// <summary>
    /// Those who may enter the race now. Deregistering and entering both take a player out of both
    /// sets.
    /// </summary>
    readonly HashSet<PracticeCharacter> racing = [];

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(EventRegisterPackets.ListRequest, (client, who, _) => client.Send(List(who)));
        server.OnPlayer(EventRegisterPackets.RegisterRequest, (client, who, request) =>
        {
            var id = request.ReadUInt32();
            // Adding comes last in the condition because it changes the set: whoever lacks the
            // gold or names another event must not end up registered. A repeated request fails
            // here too, before a second fee is taken.
            if (id is not (RegisterFiles.SackRace or RegisterFiles.Riddles) || who.Belongings.Gold < FeeOf(id) || !registered.Add((who, id)))
                return;
            who.Belongings.Gold -= FeeOf(id);
            client.Send(Notices.Gold(who));
            client.Send(Registered(id, true));
            if (id == RegisterFiles.SackRace)
                village.After(UntilRace, () =>
                {
                    // He may have deregistered during the delay, and then the race stays shut for
                    // him. If he is already racing, Add returns false and no second list goes out.
                    if (registered.Contains((who, id)) && racing.Add(who))
                        village.ClientOf(who)?.Send(List(who));
                });
        });
        server.OnPlayer(EventRegisterPackets.DeregisterRequest, (client, who, request) =>
        {
            var id = request.ReadUInt32();
            // Gold is returned only when a registration was really removed, so asking twice pays
            // once.
            if (!registered.Remove((who, id)))
                return;
            if (id == RegisterFiles.SackRace)
                racing.Remove(who);
            who.Belongings.Gold += FeeOf(id);
            client.Send(Notices.Gold(who));
            client.Send(Registered(id, false));
        });
        server.OnPlayer(EventRegisterPackets.EnterRequest, (client, who, request) =>
        {
            // Removing him is both the check and the use of his turn: a second request finds
            // nothing and brings no second prize.
            if (request.ReadUInt32() != RegisterFiles.SackRace || !racing.Remove(who))
                return;
            registered.Remove((who, RegisterFiles.SackRace));
            enter.Send(client, who, Walk.OnLand(985, 1160));
            // The client is looked up when the race ends, as the one who asked may have gone by
            // then.
            village.After(Race, () => chests.Put(village.ClientOf(who), who, new(Names.Objects.FineSword, Plus: 3), "SN_REGISTER_RACE"));
        });
    }

    static uint FeeOf(uint id) => id == RegisterFiles.SackRace ? RegisterFiles.RaceFee : 0;

    Packet List(PracticeCharacter who)
    {
        (uint Id, byte Status, uint Does, uint Page)[] events =
        [
            (RegisterFiles.SackRace, racing.Contains(who) ? Running : Open, AsksFee, 0), (RegisterFiles.Riddles, Open, AtOnce, 0),
            (RegisterFiles.News, Open, ShowsPage, 1), (RegisterFiles.LanternWalk, Closed, AtOnce, 0),
        ];
        var list = new Packet(EventRegisterPackets.List);
        list.WriteUInt8(events.Length);
        foreach (var (id, status, does, page) in events)
        {
            list.WriteUInt32(id);
            list.WriteUInt8Array([status, (byte)(registered.Contains((who, id)) ? 1 : 0)]);
            list.WriteUInt32(does);
            list.WriteUInt32(page);
        }
        return list;
    }

    static Packet Registered(uint id, bool on)
    {
        var packet = new Packet(EventRegisterPackets.Registered);
        packet.WriteUInt32(id);
        packet.WriteUInt8(on ? 1 : 0);
        return packet;
    }
}
