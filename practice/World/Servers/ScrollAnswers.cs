using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Scrolls that lead home, and those that lead back to where one came from. Reading takes a while and can be broken off.</summary>
sealed class ScrollAnswers(Village village, EnterAnswers enter, PartyAnswers parties) : ISubject
{
    const byte Reading = 1;
    const ushort LeadsNowhere = 0x18F5;

    static readonly TimeSpan readingTime = TimeSpan.FromSeconds(5);
    static readonly Vector2 aStep = new(15, 0);

    /// <summary>Where each was when a scroll last called him home.</summary>
    readonly Dictionary<uint, Position> calledFrom = [];

    /// <summary>The places that each has saved.</summary>
    readonly Dictionary<uint, Position?[]> saved = [];

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(DelayInfoProtocol.TeleportCancel, (client, who, _) =>
        {
            if (client.Reads != null)
                End(client, who);
        });
        server.OnPlayer(ReverseExtraProtocol.SpotsRequestOpcode, (client, who, request) =>
        {
            if (request.ReadUInt8() != 2 || request.ReadUInt8() is var slot && slot >= ReverseExtraProtocol.SlotCount)
                return;
            var place = who.Walk.Place;
            SavedBy(who)[slot] = place;
            client.Send(ReverseExtraProtocol.SavedOpcode, slot, (byte)place.Region, (byte)(place.Region >> 8));
        });
    }

    /// <summary>Tells which scrolls lead where, and what he has saved.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        var list = new Packet(ReverseExtraProtocol.ListOpcode);
        foreach (var place in SavedBy(who))
            list.WriteUInt16(place?.Region ?? 0);
        list.WriteUInt8(1);
        list.WriteUInt32(Names.Objects.ReverseScroll);
        list.WriteUInt8(ReverseExtraProtocol.KindParty | ReverseExtraProtocol.KindSpots);
        client.Send(list);
    }

    Position?[] SavedBy(PracticeCharacter who)
    {
        if (!saved.TryGetValue(who.Id, out var places))
            saved[who.Id] = places = new Position?[ReverseExtraProtocol.SlotCount];
        return places;
    }

    /// <summary>Where the scroll leads that he reads; null when it can't.</summary>
    Position? Goal(PracticeCharacter who, Packet request) => request.ReadUInt8() switch
    {
        ReverseReturnBox.ModeRecallPoint when calledFrom.TryGetValue(who.Id, out var known) => known,
        ReverseReturnBox.ModeDeathPoint => who.FellAt,
        ReverseReturnBox.ModeMapPoint when request.ReadUInt32() is var id && Array.Find(MapTables.ReturnPoints, point => point.Id == id) is { Id: not 0, At: var at } => Walk.OnLand(at.X, at.Y),
        15 when request.ReadAscii() is var name && village.Find(name) is { } friend && parties.Of(who)?.Members.Contains(friend) == true => friend.Walk.Aside(aStep),
        31 when request.ReadUInt8() is var slot && slot < ReverseExtraProtocol.SlotCount => SavedBy(who)[slot],
        _ => null,
    };

    public bool Use(ServerClient client, PracticeCharacter who, Goods goods, byte place, Packet request)
    {
        if (goods.Item is not (Names.Objects.ReturnScroll or Names.Objects.ReverseScroll))
            return false;
        request.ReadUInt16();
        var isBack = goods.Item == Names.Objects.ReverseScroll;
        var from = isBack ? Goal(who, request) : null;
        if (isBack && from == null)
        {
            client.RefuseUse(LeadsNowhere);
            return true;
        }
        if (who.IsDead || client.Reads != null)
        {
            client.RefuseUse();
            return true;
        }
        // It is used up when it carries him away, after which he learns anew what he has: whoever breaks off keeps it.
        client.Used(place, goods.Count, goods.Type);
        village.Tell(who, Notices.Of(PkRules.State, who, DelayInfoProtocol.StateTeleport, Reading));
        var reading = client.Reads = new object();
        village.After(readingTime, client, () =>
        {
            if (client.Reads != reading)
                return;
            End(client, who);
            var (now, left) = who.Belongings.Places.FirstOrDefault(each => each.Value.Item == goods.Item);
            if (left.Count == 0)
                return; // he has given it away meanwhile
            who.Belongings.UseOne(now);
            if (isBack)
                enter.Send(client, who, from!.Value);
            else
            {
                calledFrom[who.Id] = who.Walk.Place;
                enter.Send(client, who, who.HomeGate);
            }
        });
        return true;
    }

    void End(ServerClient client, PracticeCharacter who)
    {
        client.Reads = null;
        village.Tell(who, Notices.Of(PkRules.State, who, DelayInfoProtocol.StateTeleport, 0));
    }
}
