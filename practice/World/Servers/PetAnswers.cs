using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Horses, tame wolves and piglets: they come when they are called, follow, carry their owners, fight and gather for them.</summary>
sealed partial class PetAnswers(Village village, MoveAnswers moves, Fights fights) : ISubject
{
    const byte Accepted = 1, Refused = 2, Mounts = 1;
    const ushort TooFar = 4, StillRuns = 6, NotYours = 7, NotAllowed = 0x4407, BadName = 0x440E, LiesDead = 0x4411, HasFallen = 0x18A6, HasOne = 0x18A9;
    const float Near = 50, Beside = 32, Stirrup = 60, Apart = 12;
    const uint Lesson = 150;

    static readonly TimeSpan Rests = TimeSpan.FromSeconds(1.5), FindsNoWay = TimeSpan.FromSeconds(2);

    /// <summary>A rider sees his horse stand a little before it does.</summary>
    static readonly TimeSpan LastSteps = TimeSpan.FromSeconds(0.5);

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(CosProtocol.RideRequest, Ride);
        server.OnPlayer(ActionProtocol.PetCommand, Command);
        server.OnPlayer(CosProtocol.TerminateRequest, (client, who, request) => Dismiss(client, who, request.ReadUInt32(), CosProtocol.TerminateResponse));
        server.OnPlayer(CosProtocol.UnsummonRequest, (client, who, request) => Dismiss(client, who, request.ReadUInt32(), CosProtocol.UnsummonResponse));
        server.OnPlayer(CosProtocol.MercenaryLeaveRequest, (client, who, _) =>
        {
            if (PetsOf(who).Find(static one => one is Guardsman) is { } hired)
                TakeAway(client, hired);
        });
        server.OnPlayer(CosProtocol.RenameRequest, Rename);
        server.OnPlayer(CosProtocol.SettingsRequest, (client, who, request) =>
        {
            if (PetOf(who, request.ReadUInt32()) is not Pet pet)
            {
                Refuse(client, CosProtocol.SettingsResponse, NotAllowed);
                return;
            }
            var (kind, value) = (request.ReadUInt8(), request.ReadUInt32());
            if (pet is TameWolf wolf)
                wolf.Joins = value == CosInfo.Attacker;
            else if (pet is Piglet piglet)
                piglet.Settings = value;
            client.Send(CosProtocol.SettingsResponse, [Accepted, .. BitConverter.GetBytes(pet.Id), kind, .. BitConverter.GetBytes(value)]);
        });
    }

    /// <summary>All that follows somebody goes where he goes, and goes for good when he does.</summary>
    public void Live()
    {
        foreach (var pet in village.All.OfType<Companion>().ToList())
            if (!village.Knows(pet.Owner))
            {
                if (pet.IsRidden)
                    pet.Owner.Rides = null;
                village.Remove(pet);
                if (pet is Pet and not TameWolf { IsDead: true })
                    Mark(null, pet, Goods.PetRests);
            }
            else if (pet is TameWolf { IsDead: true } fallen)
                Fall(fallen);
            else if (pet.IsRidden)
                pet.Owner.Walk.Leap(pet.Walk.Place);
            else if (pet is TameWolf { Foe: { } foe } wolf)
                Fight(wolf, foe);
            else if (pet is Piglet { Prey: { } prey } piglet)
                Fetch(piglet, prey);
            else if (village.ClientOf(pet.Owner) != null)
                Follow(pet);
    }

    void Follow(Companion pet)
    {
        // One behind the other, so that none stands within another.
        var place = Apart * PetsOf(pet.Owner).IndexOf(pet);
        if (Walk.Distance(pet.Walk.Place, pet.Owner.Walk.Place) > Near + place)
            Approach(pet, pet.Owner.Walk.Place, Beside + place);
        else
            pet.StuckSince = null;
    }

    /// <summary>He comes with all that is his around him.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        var pets = PetsOf(who);
        foreach (var (i, pet) in pets.Index())
            if (!pet.IsRidden)
            {
                pet.Walk.Leap(BesideOf(who, i));
                village.Tell(pet, Notices.IsAt(pet));
            }
        village.Look();
        foreach (var pet in pets)
        {
            Describe(client, pet);
            TellGifts(client, pet);
        }
    }

    public bool Use(ServerClient client, PracticeCharacter who, Goods goods, byte place, Packet request) =>
        Call(client, who, goods, place) || Treat(client, who, goods, place, request);

    static Companion? CalledBy(uint id, PracticeCharacter who, uint item, byte place) => item switch
    {
        Names.Objects.Whistle => new PackHorse(id, who),
        Names.Objects.Bridle => new Mount(id, who) { Walk = new(0, 0) { WalkSpeed = 20, RunSpeed = 90 } },
        Names.Objects.Contract => new Guardsman(id, who) { Walk = new(0, 0) { RunSpeed = 70 } },
        Names.Objects.Collar => new TameWolf(id, who, place) { Walk = new(0, 0) { RunSpeed = 70 } },
        Names.Objects.Acorns => new Piglet(id, who, place) { Walk = new(0, 0) { RunSpeed = 80 } },
        _ => null,
    };

    /// <summary>Calls whatever a whistle, bridle or collar calls; false for anything else in the bag.</summary>
    bool Call(ServerClient client, PracticeCharacter who, Goods goods, byte place)
    {
        if (CalledBy(0, who, goods.Item, place) is not { } kind)
            return false;
        if (goods.Pet == Goods.PetHasFallen || Has(who, goods.Item))
        {
            client.RefuseUse(goods.Pet == Goods.PetHasFallen ? HasFallen : HasOne);
            return true;
        }
        client.Used(place, kind is PackHorse or Guardsman ? who.Belongings.UseOne(place) : goods.Count, goods.Type); // bridle and collar last
        Come(client, who, goods.Item, place);
        return true;
    }

    /// <summary>Whatever such a thing calls is there already.</summary>
    public bool Has(PracticeCharacter who, uint item) => PetsOf(who).Exists(known => known.Body == CalledBy(0, who, item, 0)?.Body);

    /// <summary>What such a thing calls comes to him.</summary>
    public void Come(ServerClient client, PracticeCharacter who, uint item, byte place)
    {
        var pet = CalledBy(village.NewId(), who, item, place)!;
        pet.Walk.Leap(BesideOf(who, PetsOf(who).Count));
        village.Add(pet);
        village.Look();
        Describe(client, pet);
        if (pet is Pet)
            Mark(client, pet, Goods.PetIsOut);
        TellGifts(client, pet);
    }

    /// <summary>Tells the owner of a pet that it is gone.</summary>
    public static void TellGone(ServerClient client, Companion pet) => Tell(client, pet, CosChange.Gone);

    void Ride(ServerClient client, PracticeCharacter who, Packet request)
    {
        var mounts = request.ReadUInt8() == Mounts;
        if (PetOf(who, request.ReadUInt32()) is not { } mount || mount is Pet)
            Refuse(client, CosProtocol.RideResponse, NotYours);
        else if (mounts && Walk.Distance(mount.Walk.Place, who.Walk.Place) > Stirrup)
            Refuse(client, CosProtocol.RideResponse, TooFar);
        else if (!mounts && mount.Walk.Moves && (mount.Walk.Goal == null || mount.Walk.TimeLeft > LastSteps))
            Refuse(client, CosProtocol.RideResponse, StillRuns);
        else
        {
            Seat(who, mount, mounts);
            // He stands where it did, and sees past it.
            if (!mounts)
                Send(mount, mount.Walk.ToTheSide(Beside), 0);
        }
    }

    void Seat(PracticeCharacter who, Companion mount, bool mounts)
    {
        who.Walk.Leap(mount.Walk.Place);
        mount.Walk.Stop();
        who.Walk.Turn(mount.Walk.Angle);
        who.Rides = mounts ? mount : null;
        var told = new Packet(CosProtocol.RideResponse);
        told.WriteUInt8(Accepted);
        told.WriteUInt32(who.Id);
        told.WriteUInt8(mounts ? Mounts : (byte)0);
        told.WriteUInt32(mount.Id);
        village.Tell(who, told);
        // A blessing may have come or gone in the saddle.
        if (!mounts)
            village.Tell(who, Notices.Pace(who));
    }

    /// <summary>Somebody of the village sits on a horse of his own, or gets off and sends it away.</summary>
    public void Ride(PracticeCharacter villager)
    {
        if (villager.Rides is { } ridden)
        {
            Seat(villager, ridden, mounts: false);
            village.Remove(ridden);
        }
        else
        {
            var mare = new Mount(village.NewId(), villager);
            mare.Walk.Leap(villager.Walk.Place);
            village.Add(mare);
            village.Look();
            Seat(villager, mare, mounts: true);
        }
        village.Look();
    }

    void Command(ServerClient client, PracticeCharacter who, Packet request)
    {
        var pet = PetOf(who, request.ReadUInt32());
        var command = request.ReadUInt8();
        switch (command)
        {
            case CosProtocol.MoveCommand when pet is { IsRidden: true }:
                moves.Move(pet, request);
                break;
            case KeyWalkProtocol.VehicleStop when pet is { IsRidden: true }:
                moves.Stop(pet, request);
                break;
            case KeyWalkProtocol.VehicleTurn when pet is { IsRidden: true }:
                moves.Turn(pet, request);
                break;
            case CosProtocol.AttackCommand when pet is TameWolf { IsDead: false } wolf && village.Find(request.ReadUInt32()) is Creature { Rarity: not null, IsDead: false } prey:
                wolf.Foe = prey;
                break;
            case CosProtocol.FollowCommand when pet is TameWolf wolf:
                wolf.Foe = null;
                break;
            case CosProtocol.FollowCommand when pet is Piglet { Prey: var late } piglet:
                piglet.Prey = null;
                if (late != null)
                    TellFetched(client, piglet, late.Id, NotNow);
                break;
            case CosProtocol.PickupCommand when pet is Piglet piglet:
                var wanted = request.ReadUInt32();
                if (village.Find(wanted) is Drop found)
                    piglet.Prey = found;
                else
                    TellFetched(client, piglet, wanted, InvalidTarget);
                return; // the answer comes when it is there
            default:
                client.Send(CosProtocol.CommandResponse, [Refused, command, .. BitConverter.GetBytes(NotAllowed)]);
                return;
        }
        client.Send(CosProtocol.CommandResponse, [Accepted, command, .. BitConverter.GetBytes(pet.Id)]);
    }

    void Dismiss(ServerClient client, PracticeCharacter who, uint id, ushort answer)
    {
        var pet = PetOf(who, id);
        if (pet == null || pet is Pet != (answer == CosProtocol.UnsummonResponse) || pet is TameWolf { IsDead: true })
        {
            Refuse(client, answer, pet is TameWolf { IsDead: true } ? LiesDead : NotAllowed);
            return;
        }
        End(client, pet, answer);
    }

    /// <param name="answer">To its owner, who sent it away; 0 when it goes by itself.</param>
    public void End(ServerClient client, Companion pet, ushort answer = 0)
    {
        if (pet.IsRidden)
            Seat(pet.Owner, pet, mounts: false);
        village.Remove(pet);
        if (answer != 0)
            client.Send(answer, Accepted);
        if (pet is Pet)
            Mark(client, pet, Goods.PetRests);
        TellGone(client, pet);
        village.Look();
    }

    void Rename(ServerClient client, PracticeCharacter who, Packet request)
    {
        var pet = PetOf(who, request.ReadUInt32());
        var name = request.ReadAscii();
        if (pet is not Pet { Name: "" } named || !CosProtocol.IsValidName(name))
        {
            Refuse(client, CosProtocol.RenameResponse, BadName);
            return;
        }
        named.Name = name;
        client.Send(CosProtocol.RenameResponse, Accepted);
        Tell(client, named, CosChange.Name, packet => packet.WriteAscii(name));
    }

    void Fight(TameWolf wolf, Creature foe)
    {
        // His game forgets whom he left behind, too.
        if (foe.IsDead || !village.Holds(foe) || village.ClientOf(wolf.Owner) is { } client && !client.Sees!.Contains(foe))
        {
            if (foe.IsDead)
                Learn(wolf, foe);
            wolf.Foe = null;
        }
        else if (Walk.Distance(wolf.Walk.Place, foe.Walk.Place) > Fights.ArmReach)
            Approach(wolf, foe.Walk.Place, Fights.ArmReach / 2);
        else if (ServerTime.UtcNow >= wolf.NextBlow)
        {
            (wolf.NextBlow, wolf.StuckSince) = (ServerTime.UtcNow + Rests, null);
            fights.StrikeFor(wolf, foe);
        }
    }

    /// <summary>It learns from each fight, whoever strikes the last blow.</summary>
    void Learn(TameWolf wolf, Creature foe)
    {
        if (village.ClientOf(wolf.Owner) is { } client)
            Tell(client, wolf, CosChange.Exp, packet =>
            {
                wolf.Known.Learn(Lesson);
                packet.WriteInt64(Lesson);
                packet.WriteUInt32(foe.Id);
            });
    }

    /// <summary>Goes to somebody. What finds no way round a wall or a hill for a while is there all the same: nobody waits for it there.</summary>
    void Approach(Companion pet, Position goal, float shortOf)
    {
        const float there = 1;

        // In a lane of its own it may be there and still be far from its owner.
        var hasCome = Walk.Distance(pet.Walk.Place, goal) <= shortOf + there;
        pet.StuckSince = pet.Walk.Moves || hasCome ? null : pet.StuckSince ?? ServerTime.UtcNow;
        if (ServerTime.UtcNow - pet.StuckSince is not { } stuck || stuck < FindsNoWay)
        {
            Send(pet, goal, shortOf);
            return;
        }
        pet.StuckSince = null;
        pet.Walk.Leap(goal);
        village.Tell(pet, Notices.IsAt(pet));
    }

    void Send(Companion pet, Position goal, float shortOf)
    {
        pet.Walk.Around(goal, shortOf);
        if (pet.Walk.Goal is { } end)
            village.TellWay(pet, end);
    }

    static void Describe(ServerClient client, Companion pet)
    {
        var packet = new Packet(CosProtocol.Information);
        packet.WriteUInt32Array<uint>([pet.Id, pet.Body, pet is TameWolf { Health: var health } ? health : ObjectTables.CompanionHealth, 0]);
        switch (pet)
        {
            case PackHorse horse:
                horse.Load.Write(packet);
                packet.WriteUInt32(0);
                break;
            case Piglet piglet:
                packet.WriteUInt32(piglet.Settings);
                packet.WriteAscii(piglet.Name);
                piglet.Load.Write(packet);
                packet.WriteUInt32(0);
                packet.WriteUInt8(ScrollOf(piglet));
                break;
            case TameWolf wolf:
                packet.WriteInt64(wolf.Known.Experience);
                packet.WriteUInt8(wolf.Known.Level);
                packet.WriteUInt16(wolf.Fed);
                packet.WriteUInt32(wolf.Joins ? CosInfo.Attacker : 0);
                packet.WriteAscii(wolf.Name);
                packet.WriteUInt8(0); // it carries nothing
                packet.WriteUInt32(0);
                packet.WriteUInt8(ScrollOf(wolf));
                break;
            default:
                packet.WriteUInt8(0);
                break;
        }
        client.Send(packet);
    }

    static void Tell(ServerClient client, Companion pet, CosChange change, Action<Packet>? more = null)
    {
        var packet = new Packet(CosProtocol.Update);
        packet.WriteUInt32(pet.Id);
        packet.WriteUInt8((byte)change);
        more?.Invoke(packet);
        client.Send(packet);
    }

    static void Refuse(ServerClient client, ushort answer, ushort reason) => client.Send(answer, Refused, (byte)reason, (byte)(reason >> 8));

    /// <param name="others">How many stand there already.</param>
    static Position BesideOf(PracticeCharacter who, int others = 0) => who.Walk.Aside(-Beside * new Vector2(1, others));

    /// <summary>In the order in which he called them.</summary>
    public List<Companion> PetsOf(PracticeCharacter who) => [.. village.All.OfType<Companion>().Where(pet => pet.Owner == who).OrderBy(static pet => pet.Called)];
    Companion? PetOf(PracticeCharacter who, uint id) => village.Find(id) is Companion pet && pet.Owner == who ? pet : null;
}
