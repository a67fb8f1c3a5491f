using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Moving, dropping, picking up and using things; the server's books change first.</summary>
sealed class BagAnswers(PracticeServers servers, Village village, StallAnswers stalls, ExchangeAnswers exchanges, FightAnswers fights) : ISubject
{
    public const ushort UseEffect = 0x305C;
    const byte Accepted = 1, Refused = 2;
    const byte Move = 0, PickedUp = 6, Drop = 7, DropGold = 10, Received = 14;
    public const ushort BagFull = 6151;
    const ushort LevelTooLow = 6160, OtherGender = 6166, CannotBeUsed = 6206, StillRests = 0x185B, NotEnoughGold = 6159, InvalidTarget = 3;
    const uint Healing = 120;

    /// <summary>From one potion to the next of its kind. A little less than players are shown, whose clocks run on their own.</summary>
    static readonly TimeSpan EasternersDigest = TimeSpan.FromSeconds(0.9), WesternersDigest = TimeSpan.FromSeconds(14.9);

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(InventoryProtocol.MoveRequest, Change);
        server.OnPlayer(InventoryProtocol.UseRequest, (client, who, request) =>
        {
            try
            {
                Use(client, who, request);
            }
            catch (EndOfStreamException) when (servers.Switches.RequestDelay > 0)
            {
                // It was made for something else than lies there by now, and says less than this needs.
                client.RefuseUse();
            }
        });
        server.OnPlayer(HotkeyProtocol.SaveRequest, Lay);
    }

    /// <summary>Puts something that never lay on the ground into his bag. Gold goes into his purse.</summary>
    public static void Give(ServerClient client, PracticeCharacter who, Goods goods)
    {
        var answer = new Packet(InventoryProtocol.MoveResponse);
        if (goods.Item == Names.Objects.Gold)
        {
            who.Belongings.Gold += goods.Count;
            answer.WriteUInt8Array([Accepted, Received, InventoryProtocol.GoldSlot, 0]);
            answer.WriteUInt32(goods.Count);
        }
        else if (who.Belongings.Join(goods) is var (place, whole))
        {
            answer.WriteUInt8Array([Accepted, Received, place, 0]);
            CharacterRecords.WriteGoods(answer, whole);
        }
        else
        {
            Refuse(client, BagFull);
            return;
        }
        client.Send(answer);
    }

    public static void PickUp(Village village, ServerClient client, PracticeCharacter who, Servers.Drop drop)
    {
        var answer = new Packet(InventoryProtocol.MoveResponse);
        answer.WriteUInt8Array([Accepted, PickedUp]);
        if (drop.Goods.Item == Names.Objects.Gold)
        {
            who.Belongings.Gold += drop.Goods.Count;
            answer.WriteUInt8(InventoryProtocol.GoldSlot);
            answer.WriteUInt32(drop.Goods.Count);
        }
        else if (who.Belongings.Join(drop.Goods) is var (place, whole))
        {
            answer.WriteUInt8(place);
            CharacterRecords.WriteGoods(answer, whole);
        }
        else
        {
            Refuse(client, BagFull);
            return;
        }
        village.Remove(drop);
        village.PickedUp?.Invoke(who, drop.Goods);
        village.Tell(who, Notices.PicksUp(who, drop));
        client.Send(answer);
        village.Look();
    }

    /// <summary>Answers a move that was done.</summary>
    /// <param name="freed">What went elsewhere for it.</param>
    public static byte[] Moved(byte from, byte to, uint count, (byte From, byte To)? freed)
    {
        byte[] extra = freed is var (hand, spare) ? [1, Move, hand, spare, 0, 0] : [0];
        return [Accepted, Move, from, to, (byte)count, (byte)(count >> 8), .. extra];
    }

    void Change(ServerClient client, PracticeCharacter who, Packet request)
    {
        var belongings = who.Belongings;
        var operation = request.ReadUInt8();
        if (exchanges.Change(client, who, request))
            return;
        if (exchanges.Holds(who) || stalls.Holds(who))
        {
            Refuse(client, ExchangeProtocol.ErrorUseWhileTrading);
            return;
        }
        switch (operation)
        {
            case Move:
                var (from, to, count) = (request.ReadUInt8(), request.ReadUInt8(), request.ReadUInt16());
                // Whatever lies in the bag comes on, whichever of the two he moved.
                if (Math.Min(from, to) < InventoryProtocol.FirstBagSlot && belongings.Places.TryGetValue(Math.Max(from, to), out var worn) && WhyNot(who, worn) is var why and not 0)
                    Refuse(client, why);
                else if (!belongings.Move(from, to, count, out var freed))
                    Refuse(client, to < InventoryProtocol.FirstBagSlot && belongings.FreePlaces == 0 ? BagFull : InvalidTarget);
                else
                {
                    client.Send(InventoryProtocol.MoveResponse, Moved(from, to, count, freed));
                    if (freed is var (hand, spare))
                        ShowWorn(who, hand, spare);
                    foreach (var place in new[] { from, to })
                        if (place < InventoryProtocol.FirstBagSlot)
                            ShowWorn(who, place, place == from ? to : from);
                    if (Math.Min(from, to) < InventoryProtocol.FirstBagSlot)
                        client.Send(CharacterRecords.Stats(who));
                }
                break;
            case Drop:
                var dropped = request.ReadUInt8();
                if (belongings.Take(dropped) is not { } goods)
                    Refuse(client, InvalidTarget);
                else
                {
                    client.Send(InventoryProtocol.MoveResponse, Accepted, Drop, dropped);
                    LetFall(who, goods);
                }
                break;
            case DropGold:
                var amount = request.ReadUInt64();
                if (amount == 0 || amount > Math.Min(belongings.Gold, InventoryProtocol.MaxGoldDrop))
                    Refuse(client, NotEnoughGold);
                else
                {
                    belongings.Gold -= amount;
                    var answer = new Packet(InventoryProtocol.MoveResponse);
                    answer.WriteUInt8Array([Accepted, DropGold]);
                    answer.WriteUInt64(amount);
                    client.Send(answer);
                    client.Send(Notices.Gold(who));
                    LetFall(who, new(Names.Objects.Gold, (uint)amount));
                }
                break;
            case InventoryProtocol.OpAvatarPutOn:
                var (bagPlace, avatarPlace) = (request.ReadUInt8(), request.ReadUInt8());
                Dress(InventoryProtocol.OpAvatarPutOn, bagPlace, avatarPlace, belongings.PutOnAvatar(bagPlace, avatarPlace));
                break;
            case InventoryProtocol.OpAvatarTakeOff:
                var (avatar, free) = (request.ReadUInt8(), request.ReadUInt8());
                Dress(InventoryProtocol.OpAvatarTakeOff, avatar, free, belongings.TakeOffAvatar(avatar, free));
                break;
            default:
                if (!servers.Subjects.Any(subject => subject.Change(client, who, request)))
                    Refuse(client, CannotBeUsed);
                break;
        }

        void Dress(byte operation, byte from, byte to, bool done)
        {
            if (done)
            {
                client.Send(InventoryProtocol.MoveResponse, Accepted, operation, from, to, 1, 0, 0);
                client.Send(CharacterRecords.Stats(who));
            }
            else
                Refuse(client, InvalidTarget);
        }
    }

    /// <summary>Why he can't wear something; 0 when he can.</summary>
    static ushort WhyNot(PracticeCharacter who, Goods goods)
    {
        const int woman = 0, man = 1;
        return goods.Wearer is not { } wearer ? (ushort)0
            : !ItemSlotRules.LevelOk(wearer, who.Level) ? LevelTooLow
            : wearer.Gender == (who.IsWoman ? man : woman) ? OtherGender : (ushort)0;
    }

    /// <summary>Keeps what he has put on his quick places. The game says nothing back.</summary>
    static void Lay(ServerClient client, PracticeCharacter who, Packet request)
    {
        const byte newLayout = 0, setPlace = 1;

        switch (request.ReadUInt8())
        {
            case setPlace:
                who.QuickPlaces.Put(request.ReadUInt8(), request.ReadUInt8(), request.ReadUInt32());
                break;
            case AutoPotionProtocol.KindAutoPotion:
                who.AutoPotion = request.ReadUInt8Array(AutoPotionProtocol.CharacterBlockSize);
                break;
            case newLayout:
                who.QuickPlaces.Clear();
                break;
        }
    }

    void Use(ServerClient client, PracticeCharacter who, Packet request)
    {
        var place = request.ReadUInt8();
        if (exchanges.Holds(who) || stalls.Holds(who) || !who.Belongings.Places.TryGetValue(place, out var goods))
        {
            client.RefuseUse();
            return;
        }
        if (servers.Subjects.Any(subject => subject.Use(client, who, goods, place, request)))
            return;
        if (who.IsDead || goods.Item is not (Names.Objects.Potion or Names.Objects.ManaPotion or Names.Objects.Horn or Names.Objects.HasteScroll))
        {
            client.RefuseUse();
            return;
        }
        if (goods.Item is Names.Objects.Potion or Names.Objects.ManaPotion)
        {
            if (who.DrinksAgain.TryGetValue(goods.Item, out var again) && ServerTime.UtcNow < again)
            {
                client.RefuseUse(StillRests);
                return;
            }
            who.DrinksAgain[goods.Item] = ServerTime.UtcNow + (who.IsWestern ? WesternersDigest : EasternersDigest);
        }
        client.Used(place, who.Belongings.UseOne(place), goods.Type);
        if (goods.Item == Names.Objects.Horn)
        {
            request.ReadUInt16(); // its kind
            var line = Notices.Calls(who, request.ReadPlayerText());
            foreach (var player in village.Players())
                player.Send(line);
            return;
        }

        if (goods.Item == Names.Objects.HasteScroll)
            fights.Bless(who, Names.Skills.Haste, SkillTables.HasteSeconds);
        else
            Heal(village, who, goods.Item);
    }

    /// <summary>Lets him drink a potion, wherever it came from.</summary>
    public static void Heal(Village village, PracticeCharacter who, uint potion)
    {
        var effect = Notices.Of(UseEffect, who);
        effect.WriteUInt32(potion);
        village.Tell(who, effect);
        if (potion == Names.Objects.ManaPotion)
        {
            who.Mana += Healing;
            village.ClientOf(who)?.Send(Notices.Mana(who));
            return;
        }
        who.Health += Healing;
        village.Tell(who, Notices.Health(who));
    }

    // Others see what he puts on and takes off.
    void ShowWorn(PracticeCharacter who, byte place, byte other)
    {
        if (who.Belongings.Places.TryGetValue(other, out var off) && ItemSetTable.EquipSlot(off.Type) == place)
            Show(InventoryProtocol.EquipRemoved, off);
        if (who.Belongings.Places.TryGetValue(place, out var on))
            Show(InventoryProtocol.EquipAdded, on);

        void Show(ushort opcode, Goods goods)
        {
            var packet = Notices.Of(opcode, who, place);
            packet.WriteUInt32(goods.Item);
            if (opcode == InventoryProtocol.EquipAdded)
                packet.WriteUInt8(goods.Plus);
            village.Tell(who, packet, himself: false);
        }
    }

    void LetFall(PracticeCharacter who, Goods goods)
    {
        var place = who.Walk.Place;
        var drop = new Servers.Drop(village.NewId(), goods) { Dropper = who.Id, FromHand = true };
        drop.Walk.Leap(place);
        village.Add(drop);
        village.Look();
    }

    public static void Refuse(ServerClient client, ushort reason) => client.Send(InventoryProtocol.MoveResponse, Refused, (byte)reason, (byte)(reason >> 8));
}
