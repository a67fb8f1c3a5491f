/*
 * Answers the players' requests for fusing, changing, dismantling, sockets and avatar options by
 * altering the goods in the bag and sending back what became of them. Only a fuse takes time: Fuse
 * checks the request and starts a delay, and Finish works out the result when that has passed; the
 * others are done as soon as they are asked for. Two tables by client hold what must last between
 * requests, the running fuse and the secret for signatures. An elixir therefore needs a secret
 * handed out beforehand. Nearly all that is used up goes through Use, which takes it and tells the
 * client what is left.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Alchemy without dice, so that it can be tried: with lucky powder an elixir works, without it the item loses a plus, and
/// from the fifth on it breaks, unless the elixir came from a cube: before those nobody is asked. Stones work until an option
/// has its highest value.
/// </summary>
sealed class AlchemyAnswers(Village village) : ISubject
{
    const byte Accepted = 1, Refused = 2, Cancelled = 1, Done = 2, NoRoomForOptions = 6;
    /// <summary>
    /// Compared with the plus from before the attempt: without powder +4 becomes +3, but +5 is
    /// lost.
    /// </summary>
    const int BreaksFrom = 5;
    const uint HighestOption = 3;
    /// <summary>
    /// Reasons for Refuse, which sends them as two bytes, the low one first.
    /// </summary>
    const ushort NothingThere = 0x5413, Unsigned = 0x5410, NotSuited = 0x5409, HasOne = 0x5426, CannotGetBetter = 0x5422, TooLittle = 0x5807, NoRoom = 0x5808;

    /// <summary>What a high elixir adds to an item's own plus.</summary>
    internal const uint HighPlus = 2;

    /// <summary>The best make of physical attack.</summary>
    const ulong Sharp = 31ul << (int)ItemStat.PhyAttackMin * 5 | 31ul << (int)ItemStat.PhyAttackMax * 5;

    /// <summary>As long as the players' gauge takes.</summary>
    internal const int FuseSeconds = 2;

    static readonly TimeSpan fuseTime = TimeSpan.FromSeconds(FuseSeconds);

    /// <summary>The running fuses, which can be cancelled.</summary>
    readonly Dictionary<ServerClient, object> running = [];
    /// <summary>
    /// The last secret given to each client. An elixir request from a client without an entry
    /// counts as unsigned.
    /// </summary>
    readonly Dictionary<ServerClient, uint> secrets = [];

    /// <summary>
    /// Enough to try each outcome: without powder the +2 sword drops to +1, while the +5 one stands
    /// just where breaking begins. The 20 void rondos cover the 6 ore, which cost one each.
    /// </summary>
    public static IReadOnlyList<Goods> Kit { get; } =
    [
        new(Names.Objects.Sword, Plus: 2), new(Names.Objects.FineSword, Plus: 5), new(Names.Objects.Elixir, 20), new(Names.Objects.LuckyPowder, 5), new(Names.Objects.OxStone, 5),
        new(Names.Objects.Whetstone, 5), new(Names.Objects.VoidRondo, 20), new(Names.Objects.DestroyerRondo, 5), new(Names.Objects.Ore, 6), new(Names.Objects.Tablet, 3),
        new(Names.Objects.Cinder, 6), new(Names.Objects.Dew, 3), new(Names.Objects.Gem, 2), new(Names.Objects.Drill, 3), new(Names.Objects.Tongs, 3), new(Names.Objects.Cape),
        new(Names.Objects.ElixirCube), new(Names.Objects.HighElixir, 2),
    ];

    /// <summary>
    /// Elixirs and stones share Fuse. The response opcode passed along is also how Fuse knows which
    /// of them was asked for, so the pairs must not be mixed up.
    /// </summary>
    public void AddTo(PacketServer server)
    {
        server.OnPlayer(AlchemySign.SecretRequestOpcode, HandOutSecret);
        server.OnPlayer(AlchemyProtocol.ElixirRequest, (client, who, request) => Fuse(client, who, request, AlchemyProtocol.ElixirResponse));
        server.OnPlayer(AlchemyProtocol.StoneRequest, (client, who, request) => Fuse(client, who, request, AlchemyProtocol.StoneResponse));
        server.OnPlayer(AlchemyProtocol.DecompRequest, Change);
        server.OnPlayer(AlchemyProtocol.DismantleRequest, Dismantle);
        server.OnPlayer(SocketProtocol.Request, Socket);
        server.OnPlayer(AvatarMagicProtocol.GrantRequest, Bless);
    }

    /// <summary>
    /// Each request draws a new number and overwrites the old one, so a trailer signed with an
    /// earlier secret no longer fits. The number is at least 1.
    /// </summary>
    void HandOutSecret(ServerClient client, PracticeCharacter who, Packet request)
    {
        secrets[client] = (uint)Random.Shared.Next(1, int.MaxValue);
        var answer = new Packet(AlchemySign.SecretAnswerOpcode);
        answer.WriteUInt8(AlchemySign.Version);
        answer.WriteUInt32(secrets[client]);
        client.Send(answer);
    }

    void Fuse(ServerClient client, PracticeCharacter who, Packet request, ushort response)
    {
        if (request.ReadUInt8() == AlchemyProtocol.ActionCancel)
        {
            // Only a fuse that still runs is answered. After Finish has begun the entry is gone,
            // and a late cancel gets no reply.
            if (running.Remove(client))
                client.Send(response, Accepted, Cancelled);
            return;
        }
        request.ReadUInt8();
        var places = request.ReadUInt8Array(request.ReadUInt8());
        // Stones pass here without a trailer. For elixirs the order of the tests is the order of
        // the fields: exactly TrailerSize bytes must be left, then come magic, number and
        // signature. Each read moves the request on, so swapping two tests would read the wrong
        // field. The signature covers the first places.Length + MinFuseSize bytes of the request.
        var isSigned = response == AlchemyProtocol.StoneResponse || secrets.TryGetValue(client, out var secret) && request.RemainingRead() == AlchemySign.TrailerSize
            && request.ReadUInt32() == AlchemySign.TrailerMagic && request.ReadUInt32() is var number
            && request.ReadUInt32() == AlchemySign.Sign(secret, number, request.GetBytes().AsSpan(0, places.Length + AlchemySign.MinFuseSize));
        // A fuse needs at least two places: first the item, then the material. Lucky powder may
        // follow as the third.
        if (!isSigned || places.Length < 2)
        {
            Refuse(client, response, isSigned ? NothingThere : Unsigned);
            return;
        }
        // The new object is a token for this one fuse. A second request replaces it and a cancel
        // removes it, so the delayed call can tell by reference whether it is still the one that
        // counts.
        var fuse = running[client] = new();
        village.After(fuseTime, client, () =>
        {
            if (running.GetValueOrDefault(client) != fuse)
                return;
            running.Remove(client);
            Finish(client, who, places, response);
        });
    }

    /// <summary>
    /// The bag is looked at only now, because goods may have been moved or used while the fuse ran.
    /// The switch works out the new item without storing it, so a refusal there leaves the item as
    /// it was.
    /// </summary>
    static void Finish(ServerClient client, PracticeCharacter who, byte[] places, ushort response)
    {
        var bag = who.Belongings;
        if (!bag.Places.TryGetValue(places[0], out var item) || !item.Type.IsEquipment || !bag.Places.TryGetValue(places[1], out var material))
        {
            Refuse(client, response, NothingThere);
            return;
        }
        // The switch below may already lower the plus, so the test for breaking needs the old one.
        var before = item;
        var powder = places.Length > 2 && bag.Places.TryGetValue(places[2], out var third) && third.Item == Names.Objects.LuckyPowder;
        // A cube counts only with something inside. An empty one matches no case below and ends as
        // NotSuited, with nothing used up.
        var isElixir = material.Item == Names.Objects.Elixir || material is { Item: Names.Objects.ElixirCube, Inside: > 0 };
        switch (material.Item)
        {
            case Names.Objects.HighElixir when item.HighElixir != 0:
                Refuse(client, response, HasOne);
                return;
            case Names.Objects.HighElixir:
                item = item with { HighElixir = material.Item };
                break;
            case Names.Objects.Elixir or Names.Objects.ElixirCube when isElixir:
                item = item with { Plus = (byte)(powder ? item.Plus + 1 : Math.Max(0, item.Plus - 1)) };
                break;
            // An item without options gives null, which is not >= 3 either, so the first stone
            // brings option 1 to 1, the next ones to 2 and 3. At 3 this case no longer matches,
            // and the later OxStone case uses up the stone and reports a failure.
            case Names.Objects.OxStone when item.Options?.GetValueOrDefault(1u) is not >= HighestOption:
                item = With(item, 1, (item.Options?.GetValueOrDefault(1u) ?? 0) + 1);
                break;
            case Names.Objects.Whetstone when item.Make == Sharp:
                Refuse(client, response, CannotGetBetter);
                return;
            case Names.Objects.Whetstone:
                item = item with { Make = Sharp };
                break;
            case Names.Objects.OxStone:
                Use(client, who, places[1]);
                Refuse(client, response, AlchemyProtocol.CodeFuseFailed);
                return;
            default:
                Refuse(client, response, NotSuited);
                return;
        }
        // Everything after the item loses one piece, whether the fuse works or not.
        foreach (var place in places.Skip(1))
            if (bag.Places[place].Item == Names.Objects.ElixirCube)
                CubeAnswers.UseOne(client, who, place);
            else
                Use(client, who, place);
        // Only elixirs can fail; whatever else got through the switch has worked.
        var worked = !isElixir || powder;
        if (!worked && before.Plus >= BreaksFrom && material.Item != Names.Objects.ElixirCube)
        {
            bag.Take(places[0]);
            client.Send(response, Accepted, Done, 0, places[0], 1);
            Tell(client, who, places[0]);
            return;
        }
        bag.Put(places[0], item);
        // A failure carries one byte more than a success: 0 here for an item that survived, where
        // the answer for a broken one has 1. The item's record follows the head.
        SendItem(client, response, item, !worked ? [Accepted, Done, 0, places[0], 0] : [Accepted, Done, worked ? (byte)1 : (byte)0, places[0]]);
    }

    /// <summary>Ore becomes cinders and dew, a tablet with its elements a stone.</summary>
    static void Change(ServerClient client, PracticeCharacter who, Packet request)
    {
        if (request.ReadUInt8() == AlchemyProtocol.ActionCancel)
        {
            client.Send(AlchemyProtocol.DecompResponse, Accepted, Cancelled);
            return;
        }
        var (kind, bag) = (request.ReadUInt8(), who.Belongings);
        var places = request.ReadUInt8Array(request.ReadUInt8()).Where(bag.Places.ContainsKey).ToList();
        var pieces = 1u;
        // What comes of it needs places of its own, before anything is used up.
        if (bag.FreePlaces < (kind == AlchemyProtocol.KindDisjoint ? 2 : 1))
        {
            Refuse(client, AlchemyProtocol.DecompResponse, NoRoom);
            return;
        }
        if (kind == AlchemyProtocol.KindDisjoint)
        {
            pieces = (uint)places.Sum(place => bag.Places[place].Count);
            // Pay comes last because it takes the rondos at once; a wrong piece among the places
            // must be found before. Six ore cost six void rondos and give six cinders and six dew.
            if (places.Exists(place => bag.Places[place].Item != Names.Objects.Ore) || !Pay(client, who, Names.Objects.VoidRondo, pieces))
            {
                Refuse(client, AlchemyProtocol.DecompResponse, TooLittle);
                return;
            }
            foreach (var place in places)
                Use(client, who, place, bag.Places[place].Count);
            BagAnswers.Give(client, who, new(Names.Objects.Cinder, pieces));
            BagAnswers.Give(client, who, new(Names.Objects.Dew, pieces));
        }
        else
        {
            (uint Item, uint Count)[] needed = [(Names.Objects.Tablet, 1), (Names.Objects.Cinder, 2), (Names.Objects.Dew, 1)];
            // All parts are checked before any is used. Each must lie in one place in full: two
            // places with one cinder each don't make the two that are needed.
            if (!Array.TrueForAll(needed, part => places.Exists(place => bag.Places[place] is var held && held.Item == part.Item && held.Count >= part.Count)))
            {
                Refuse(client, AlchemyProtocol.DecompResponse, TooLittle);
                return;
            }
            // An earlier part may have emptied its place, so the lookup must bear a missing one.
            foreach (var part in needed)
                Use(client, who, places.Find(place => bag.Places.GetValueOrDefault(place).Item == part.Item), part.Count);
            BagAnswers.Give(client, who, new(Names.Objects.OxStone));
        }
        // Servers have two numbers for one answer.
        client.Send(kind == AlchemyProtocol.KindDisjoint ? AlchemyProtocol.DecompResponse : AlchemyProtocol.DecompProgress,
            Accepted, Done, 0, (byte)pieces, (byte)(pieces >> 8), 0, 0);
    }

    static void Dismantle(ServerClient client, PracticeCharacter who, Packet request)
    {
        var place = request.ReadUInt8Array(request.ReadUInt8())[0];
        // The rondo is paid only once the place is known to hold equipment, so a wrong choice
        // costs nothing.
        if (!who.Belongings.Places.TryGetValue(place, out var goods) || !goods.Type.IsEquipment || !Pay(client, who, Names.Objects.DestroyerRondo, 1))
        {
            Refuse(client, AlchemyProtocol.DismantleResponse, TooLittle);
            return;
        }
        who.Belongings.Take(place);
        Tell(client, who, place);
        BagAnswers.Give(client, who, new(Names.Objects.Ore, 2));
        client.Send(AlchemyProtocol.DismantleResponse, Accepted);
    }

    static void Socket(ServerClient client, PracticeCharacter who, Packet request)
    {
        var (action, tool) = (request.ReadUInt8(), request.ReadUInt8());
        if (action == SocketProtocol.ActionCancel)
        {
            client.Send(SocketProtocol.Response, Refused, action, 0, 0); // it is done already
            return;
        }
        var place = request.ReadUInt8();
        byte? gemPlace = action == SocketProtocol.ActionInsert ? request.ReadUInt8() : null;
        var (socket, bag) = (request.ReadUInt8(), who.Belongings);
        // A gem's place comes with the request, while drill or tongs are searched for in the bag.
        // The search yields key 0 if there are none, which is why 0 is refused below.
        var used = gemPlace ?? bag.Places.FirstOrDefault(each => each.Value.Item == (action == SocketProtocol.ActionPunch ? Names.Objects.Drill : Names.Objects.Tongs)).Key;
        var stone = bag.Places.TryGetValue(place, out var item) && socket < item.Sockets.Count ? item.Sockets[socket] : null;
        // Null means no hole, 0 an empty one, and more the gem in it. Punching turns null into 0,
        // inserting turns 0 into the gem's item id, and the tongs turn that back into 0; the gem
        // doesn't return to the bag.
        var fits = action switch { SocketProtocol.ActionPunch => stone == null, SocketProtocol.ActionInsert => stone == 0, _ => stone > 0 };
        if (item.Count == 0 || used == 0 || !fits)
        {
            client.Send(SocketProtocol.Response, Refused, action, SocketProtocol.HoleTaken & 0xFF, SocketProtocol.HoleTaken >> 8);
            return;
        }
        var set = item.Sockets.ToArray();
        // The gem must be read before Use, which may empty its place.
        set[socket] = gemPlace is { } gem ? bag.Places[gem].Item : 0;
        item = item with { Sockets = set };
        Use(client, who, used);
        bag.Put(place, item);
        SendItem(client, SocketProtocol.Response, item, [Accepted, action, place]);
        client.Send(CharacterRecords.Stats(who));
    }

    static void Bless(ServerClient client, PracticeCharacter who, Packet request)
    {
        const int most = 2;

        var (place, name) = (request.ReadUInt8(), request.ReadAscii());
        // Options count from 1, so the name at index 0 is option 1. An unknown name gives -1,
        // which as uint wraps round to 0 when 1 is added, and 0 is refused below.
        var option = (uint)Array.IndexOf(Tables.WorldTables.MagicOptions, name) + 1;
        if (!who.Belongings.Places.TryGetValue(place, out var goods) || option == 0 || goods.Options?.Count >= most)
        {
            client.Send(AvatarMagicProtocol.GrantResponse, Refused, NoRoomForOptions, 0);
            return;
        }
        goods = With(goods, option, option);
        who.Belongings.Put(place, goods);
        SendItem(client, AvatarMagicProtocol.GrantResponse, goods, [Accepted, 1, place]);
    }

    /// <summary>
    /// Works on a copy, so the goods in the bag keep their options until the caller puts the new
    /// ones there. An option that is there already gets the new value instead of a second entry.
    /// </summary>
    static Goods With(Goods goods, uint option, uint value) => goods with { Options = new SortedDictionary<uint, uint>((goods.Options ?? new Dictionary<uint, uint>()).ToDictionary()) { [option] = value } };

    /// <summary>
    /// One stack must hold the whole price: two stacks of 3 don't pay for 4. If it returns false,
    /// nothing was taken.
    /// </summary>
    static bool Pay(ServerClient client, PracticeCharacter who, uint rondo, uint count)
    {
        if (who.Belongings.Places.FirstOrDefault(each => each.Value.Item == rondo && each.Value.Count >= count) is not { Key: not 0 and var place })
            return false;
        Use(client, who, place, count);
        return true;
    }

    static void Use(ServerClient client, PracticeCharacter who, byte place, uint count = 1)
    {
        who.Belongings.TakeSome(place, count);
        Tell(client, who, place);
    }

    /// <summary>How many pieces still lie somewhere.</summary>
    static void Tell(ServerClient client, PracticeCharacter who, byte place)
    {
        // An emptied place has no goods and counts as 0, so this also tells of things that are
        // gone.
        var left = who.Belongings.Places.GetValueOrDefault(place).Count;
        client.Send(AlchemyProtocol.ItemUpdateOpcode, place, ItemUpdate.FlagStack, (byte)left, (byte)(left >> 8));
    }

    static void SendItem(ServerClient client, ushort response, Goods goods, byte[] head)
    {
        var answer = new Packet(response);
        answer.WriteUInt8Array(head);
        CharacterRecords.WriteGoods(answer, goods);
        client.Send(answer);
    }

    /// <summary>
    /// Low byte first: 0x5413 goes out as 0x13, 0x54.
    /// </summary>
    static void Refuse(ServerClient client, ushort response, ushort reason) => client.Send(response, Refused, (byte)reason, (byte)(reason >> 8));
}
