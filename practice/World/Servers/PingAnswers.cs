using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Passes on what players point to on their maps, and tells them when they have found something rare: a pelt. The neighbour
/// points to something near by when a friend of her party does.
/// </summary>
sealed class PingAnswers(Village village, PartyAnswers parties, GuildAnswers guilds, Neighbour neighbour, ServerSwitches switches) : ISubject
{
    const float Beside = 150;

    static readonly TimeSpan Looks = TimeSpan.FromSeconds(1);

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(WorldMapPingProtocol.RequestOpcode, (client, who, request) =>
        {
            var (type, region, x, z) = (request.ReadUInt8(), request.ReadUInt16(), request.ReadSingle(), request.ReadSingle());
            Tell(type, who, region, x, z);
            if (type == WorldMapPingProtocol.TypeParty && parties.Of(who)?.Members.Contains(neighbour.Person) == true)
                village.After(Looks, client, () => Tell(type, neighbour.Person, region, x > Beside ? x - Beside : x + Beside, z));
        });
        village.PickedUp += (who, goods) =>
        {
            if (!switches.Pack || goods.Item != Names.Objects.Pelt)
                return;
            var found = new Packet(PickupEffect.Opcode);
            found.WriteUInt32(goods.Item);
            village.ClientOf(who)?.Send(found);
        };
    }

    void Tell(byte type, PracticeCharacter who, ushort region, float x, float z)
    {
        var ping = new Packet(WorldMapPingProtocol.PingOpcode);
        ping.WriteUInt8(type);
        ping.WriteUInt16(region);
        ping.WriteSingle(x);
        ping.WriteSingle(0);
        ping.WriteSingle(z);
        ping.WriteAscii(who.Name);
        foreach (var client in village.Players())
            if (client.Character is { } other && (type == WorldMapPingProtocol.TypeParty ? parties.Of(other) is { } party && party == parties.Of(who)
                : guilds.GuildOf(other) is { } guild && guild == guilds.GuildOf(who)))
                client.Send(ping);
    }
}
