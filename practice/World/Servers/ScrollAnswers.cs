using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Scrolls that lead home, and those that lead back to where one came from. Reading takes a while and can be broken off.</summary>
sealed class ScrollAnswers(Village village, EnterAnswers enter)
{
    const byte Accepted = 1, Refused = 2, Reading = 1;
    const ushort CannotBeUsed = 6206;

    static readonly TimeSpan readingTime = TimeSpan.FromSeconds(5);

    /// <summary>Where each was when a scroll last called him home.</summary>
    readonly Dictionary<uint, Position> calledFrom = [];

    public void AddTo(PacketServer server) => server.OnPlayer(DelayInfoProtocol.TeleportCancel, (client, who, _) =>
    {
        if (client.Doing is Scroll)
            End(client, who);
    });

    /// <summary>False for anything but such a scroll.</summary>
    /// <param name="request">Read up to the item's place.</param>
    public bool Read(ServerClient client, PracticeCharacter who, byte place, Packet request)
    {
        if (!who.Belongings.Places.TryGetValue(place, out var goods) || goods.Item is not (Names.Objects.ReturnScroll or Names.Objects.ReverseScroll))
            return false;
        request.ReadUInt16();
        var isBack = goods.Item == Names.Objects.ReverseScroll;
        Position? from = calledFrom.TryGetValue(who.Id, out var known) ? known : null;
        if (who.IsDead || client.Doing is Scroll || isBack && (from == null || request.ReadUInt8() != ReverseReturnBox.ModeRecallPoint))
        {
            client.Send(InventoryProtocol.UseResponse, Refused, CannotBeUsed & 0xFF, CannotBeUsed >> 8);
            return true;
        }
        var answer = new Packet(InventoryProtocol.UseResponse);
        answer.WriteUInt8Array([Accepted, place]);
        answer.WriteUInt16(who.Belongings.UseOne(place));
        answer.WriteUInt16(goods.Type.Value);
        client.Send(answer);
        village.Tell(who, Notices.Of(PkRules.State, who, DelayInfoProtocol.StateTeleport, Reading));
        var reading = client.Doing = new Scroll();
        village.After(readingTime, client, () =>
        {
            if (client.Doing != reading)
                return;
            End(client, who);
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
        client.Doing = null;
        village.Tell(who, Notices.Of(PkRules.State, who, DelayInfoProtocol.StateTeleport, 0));
    }

    sealed class Scroll;
}
