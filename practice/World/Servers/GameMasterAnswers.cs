/*
 * Carries out the console commands of game masters. Obey is the only entry: it starts an answer
 * that says Done, lets one method carry out the command, and sends that answer only if the method
 * returned 0; another value becomes the reason of a refusal. Each command reads its own arguments
 * from the request, and those that report something append it to the waiting answer. Moves go
 * through EnterAnswers for whoever has a client, and kills go through Fights.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>What game masters may do here. Everybody else is refused, whatever his game shows him.</summary>
sealed class GameMasterAnswers(Village village, EnterAnswers enter, Fights fights) : ISubject
{
    const byte Done = 1, Refused = 2;
    const ushort InvalidTarget = 3, InvalidOperation = 5;

    // Units; beyond it there is nothing to stand on.
    const float LandReach = 6000;
    const float Around = 25, CalledReach = 150;

    static readonly uint[] Beasts = [Names.Objects.Wolf, Names.Objects.Boar, Names.Objects.Robber, Names.Objects.BoarKing];

    public void AddTo(PacketServer server) => server.OnPlayer(GmConsole.CommandRequest, Obey);

    void Obey(ServerClient client, PracticeCharacter who, Packet request)
    {
        // Begun before the outcome is known, because OpFindUser and OpWorldStatus append to it
        // behind the command number. On a refusal it is dropped and a short packet goes out
        // instead.
        var answer = new Packet(GmConsole.CommandReply);
        answer.WriteUInt8(Done);
        var command = request.ReadUInt16();
        answer.WriteUInt16(command);
        // 0 means done. For somebody who is no game master the switch isn't reached, so no
        // argument is read and nothing happens.
        var refusal = !who.IsGameMaster ? InvalidOperation : command switch
        {
            GmConsole.OpFindUser => Person(request, found => answer.WriteAscii($"{found.Name}: {found.Walk.Place}")),
            GmConsole.OpWorldStatus => Count(answer),
            GmConsole.OpGoTown => Go(client, who, Vale),
            GmConsole.OpToTown => Person(request, found => Bring(found, Vale)),
            GmConsole.OpMoveToUser => Person(request, found => Go(client, who, found.Walk.Place)),
            GmConsole.OpRecallUser => Person(request, found => Bring(found, who.Walk.Place)),
            GmConsole.OpPosTo => Go(client, who, new(request.ReadUInt16(), request.ReadSingle(), request.ReadSingle(), request.ReadSingle())),
            GmConsole.OpLoadMonster or GmConsole.OpZoe => Call(who, request.ReadUInt32(), request.ReadUInt8()),
            GmConsole.OpMobKill => Slay(who, request.ReadUInt32()),
            GmConsole.OpMakeItem => Make(client, who, request.ReadUInt32(), request.ReadUInt8()),
            _ => InvalidOperation,
        };
        if (refusal == 0)
            client.Send(answer);
        else
            client.Send(GmConsole.CommandReply, Refused, (byte)refusal, 0);
    }

    static Position Vale => Walk.OnLand(Land.Vale.Square.X, Land.Vale.Square.Y);

    /// <summary>
    /// Reads the name itself, so it must be the next thing in the request. The act runs only for
    /// somebody found; otherwise InvalidTarget goes back and nothing has changed.
    /// </summary>
    ushort Person(Packet request, Action<PracticeCharacter> act)
    {
        if (village.Find(request.ReadAscii()) is not { } found)
            return InvalidTarget;
        act(found);
        return 0;
    }

    ushort Count(Packet answer)
    {
        answer.WriteUInt32Array<int>([village.Players().Count(), village.All.OfType<Creature>().Count(), village.All.OfType<Drop>().Count()]);
        return 0;
    }

    /// <summary>
    /// People of the village without a client have nobody to send a new world to, so only their
    /// Walk is moved.
    /// </summary>
    void Bring(PracticeCharacter who, Position place)
    {
        if (village.ClientOf(who) is { } client)
            enter.Send(client, who, place);
        else
            who.Walk.Leap(place);
    }

    ushort Go(ServerClient client, PracticeCharacter who, Position place)
    {
        // The numbers can come straight from the request in OpPosTo. In a dungeon only the cellar
        // counts and no distance is measured, so IsFinite alone keeps endless coordinates out
        // there; on land the place must lie less than LandReach from the Vale.
        var isLand = place.IsFinite && (place.IsDungeon ? place.Region == Names.Regions.Cellar : Walk.Distance(place, Vale) < LandReach);
        if (!isLand)
            return InvalidOperation;
        enter.Send(client, who, place);
        return 0;
    }

    ushort Call(PracticeCharacter who, uint kind, byte count)
    {
        if (!Beasts.Contains(kind))
            return InvalidTarget;
        var at = Walk.OnMap(who.Walk.Place);
        // Counting goes on from the beasts already near, so that a second call doesn't put its
        // beasts on the places of the first: with 3 there and a count of 2, i is 3 and then 4.
        var there = village.BeastsNear(who, CalledReach).Count();
        for (var i = there; i < there + count; i++)
        {
            // In rings around him, so that none stands in another.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // The distance grows with the root of i while the angle turns by 2.4 radians: i = 0
            // stands 25 away, i = 4 stands 41 and i = 9 stands 49.
            var far = Around + 8 * MathF.Sqrt(i);
            village.Add(new Creature(village.NewId(), kind)
            {
                Health = 80, Rarity = kind == Names.Objects.BoarKing ? MonsterRarity.Unique : (byte)0, Walk = new(at.X + far * cos, at.Y + far * sin) { RunSpeed = 55 },
            });
        }
        village.Look();
        return 0;
    }

    ushort Slay(PracticeCharacter who, uint id)
    {
        // Creatures without a Rarity can't be slain this way, nor can one that is dead already.
        if (village.Find(id) is not Creature { Rarity: not null, IsDead: false } beast)
            return InvalidTarget;
        fights.Slay(beast, who);
        return 0;
    }

    static ushort Make(ServerClient client, PracticeCharacter who, uint item, byte count)
    {
        if (!Goods.Exists(item))
            return InvalidTarget;
        var goods = new Goods(item);
        // At least one and at most what one place of a bag holds: where Most is 50, a count of 0
        // gives 1 and 200 gives 50. The inner Max keeps the upper bound from falling below the
        // lower, on which Clamp would throw.
        BagAnswers.Give(client, who, goods with { Count = Math.Clamp(count, 1u, Math.Max(goods.Most, 1)) });
        return 0;
    }
}
