using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The war of the flags, in the ring south of the village. The juggler puts the player down for it, and he fights for the
/// herons. The flag lies in a pen: once one of his side has its key, the wall opens, and whoever fetches the flag has won.
/// </summary>
sealed class FlagAnswers(Village village, Fights fights, EnterAnswers enter) : ISubject
{
    const byte Herons = 0, Otters = 1, CanJoin = 1, CanCancel = 2;
    const byte Starts = 4, Ends = 9, Runs = 8, News = 255, Registration = 0, TookFlag = 9, TookKey = 11, BroughtFlag = 16, Won = 17;

    /// <summary>An otter who was struck strikes back that hard.</summary>
    const float Revenge = 3;

    /// <summary>One has the flag when he comes so near.</summary>
    const float Near = 20;

    /// <summary>He can still think better of it until he is fetched.</summary>
    static readonly TimeSpan untilFetched = TimeSpan.FromSeconds(10), untilStart = TimeSpan.FromSeconds(1.5), untilKey = TimeSpan.FromSeconds(9), look = TimeSpan.FromSeconds(0.5),
        untilCamp = TimeSpan.FromSeconds(4), untilHome = TimeSpan.FromSeconds(6);

    /// <summary>Who is down for it.</summary>
    readonly Dictionary<PracticeCharacter, Entry> players = [];

    readonly List<PracticeCharacter> fighters = [];

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(NpcTravelProtocol.FlagWarRequest, Toggle);
        fights.Struck += (by, victim) =>
        {
            if (fighters.Contains(victim) && !victim.IsDead)
                fights.StrikeBack(victim, by, Revenge);
        };
    }

    /// <summary>What the juggler has for somebody.</summary>
    public byte OfferTo(PracticeCharacter who) => players.ContainsKey(who) ? CanCancel : CanJoin;

    /// <summary>Somebody came somewhere: in the ring, his war begins.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        if (who.Team == PracticeCharacter.NoTeam)
            return;
        Gather();
        village.Open(Pen, isOpen: false);
        Later(untilStart, client, who, () =>
        {
            client.Send(FreePvpProtocol.FlagWorldBar, Starts);
            client.Send(FreePvpProtocol.FlagWorldBar, [Runs, .. BitConverter.GetBytes(MyCharacter.MainWorld)[..sizeof(ushort)]]);
            Later(untilKey, client, who, () =>
            {
                Tell(client, TookKey, Pen.Zone.Id, Herons, fighters[0].Name);
                village.Open(Pen);
                Watch(client, who);
            });
        });
    }

    /// <summary>He is taken elsewhere, and fights no longer.</summary>
    public void Leave(ServerClient client, PracticeCharacter who)
    {
        if (who.Team == PracticeCharacter.NoTeam || !players.Remove(who))
            return;
        client.Send(FreePvpProtocol.FlagWorldBar, Ends);
        who.Team = PracticeCharacter.NoTeam;
        Disperse();
    }

    /// <summary>Whoever fell in a war of flags has to wait, then he is back in his camp. False for all others.</summary>
    public bool Rise(ServerClient client, PracticeCharacter who)
    {
        if (who.Team == PracticeCharacter.NoTeam)
            return false;
        Later(untilCamp, client, who, () =>
        {
            who.Health = who.MostHealth;
            village.Tell(who, Notices.Health(who));
            village.Tell(who, Notices.Life(who, dead: false));
            who.Walk.Leap(Camp);
            village.Tell(who, Notices.Stops(who));
        });
        return true;
    }

    static Position Camp => Walk.OnLand(1040, -660);
    ZoneGate Pen => village.All.OfType<ZoneGate>().Single(static gate => gate.Body == Names.Objects.PenGate);

    void Toggle(ServerClient client, PracticeCharacter who, Packet request)
    {
        client.Send(FreePvpProtocol.FlagWorldBar, News, Registration);
        if (players.Remove(who))
            return;
        players[who] = new(who.Walk.Place);
        Fetch(client, who);
    }

    void Fetch(ServerClient client, PracticeCharacter who) => Later(untilFetched, client, who, () =>
    {
        if (who.Team != PracticeCharacter.NoTeam)
            return;
        enter.Send(client, who, Camp);
        who.Team = Herons;
    });

    /// <summary>Whoever has gone for good has nothing to do with it any longer.</summary>
    public void Live()
    {
        foreach (var (who, entry) in players.Where(each => !village.Knows(each.Key)).ToArray())
        {
            players.Remove(who);
            if (who.Team == PracticeCharacter.NoTeam)
                continue;
            who.Team = PracticeCharacter.NoTeam;
            who.Walk.Leap(entry.Home);
            Disperse();
        }
    }

    /// <summary>Both sides stand before the pen.</summary>
    void Gather()
    {
        Disperse();
        foreach (var (i, name) in Names.People.Fighters.Index())
        {
            var isHeron = i % 2 == 0;
            var one = new PracticeCharacter(village.NewId(), name, i < 2 ? Names.Objects.ManEast : Names.Objects.WomanEast)
            {
                Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west: false, woman: i >= 2), Names.Objects.Sword),
                Walk = new(isHeron ? 1010 + 12 * i : 1050 + 12 * i, -620), Team = isHeron ? Herons : Otters,
            };
            one.Walk.LookAt(Camp);
            fighters.Add(one);
            village.Add(one);
        }
        village.Look();
    }

    void Disperse()
    {
        fighters.ForEach(village.Remove);
        fighters.Clear();
        village.Look();
    }

    /// <summary>He has won when he stands in the pen.</summary>
    void Watch(ServerClient client, PracticeCharacter who) => Later(look, client, who, () =>
    {
        if (who.IsDead || Walk.Distance(who.Walk.Place, Walk.OnLand(Pen.Zone.At.X, Pen.Zone.At.Y + 50)) > Near)
        {
            Watch(client, who);
            return;
        }
        Tell(client, TookFlag, who.Name);
        Later(untilStart, client, who, () =>
        {
            Tell(client, BroughtFlag, Herons, who.Name);
            Tell(client, Won);
            Later(untilHome, client, who, () => enter.Send(client, who, players[who].Home));
        });
    });

    /// <summary>Goes on, unless he has left.</summary>
    void Later(TimeSpan delay, ServerClient client, PracticeCharacter who, Action act)
    {
        var entry = players.GetValueOrDefault(who);
        village.After(delay, client, () =>
        {
            if (entry != null && players.GetValueOrDefault(who) == entry)
                act();
        });
    }

    static void Tell(ServerClient client, byte what, params ReadOnlySpan<object> fields)
    {
        var news = new Packet(FreePvpProtocol.FlagWorldBar);
        news.WriteUInt8Array([News, what]);
        foreach (var field in fields)
            switch (field)
            {
                case uint number:
                    news.WriteUInt32(number);
                    break;
                case byte small:
                    news.WriteUInt8(small);
                    break;
                case string text:
                    news.WriteAscii(text);
                    break;
            }
        client.Send(news);
    }

    /// <param name="home">Where he came from.</param>
    sealed class Entry(Position home)
    {
        public Position Home => home;
    }
}
