using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>What everybody is told now and then: a fair, a beast in the hills, a smith's lucky hand.</summary>
sealed class News(Village village, ServerSwitches switches)
{
    const ushort MonsterAppeared = 3077, NamedText = 3094;

    static readonly Func<Packet>[] pieces = [Fair, Beast, Smith];

    double last = ServerTime.Seconds;
    int next;

    public void Live()
    {
        if (switches.News == 0 || ServerTime.Seconds - last < switches.News)
            return;
        last = ServerTime.Seconds;
        var piece = pieces[next++ % pieces.Length]();
        foreach (var client in village.Players())
            client.Send(piece);
    }

    static Packet Fair()
    {
        var packet = new Packet(NoticeProtocol.UniqueNotify);
        packet.WriteUInt16(NamedText);
        packet.WriteAscii("MSG_VALE_FAIR");
        return packet;
    }

    static Packet Beast()
    {
        var packet = new Packet(NoticeProtocol.UniqueNotify);
        packet.WriteUInt16(MonsterAppeared);
        packet.WriteUInt32(Names.Objects.BoarKing);
        return packet;
    }

    static Packet Smith()
    {
        var packet = new Packet(ChatProtocol.Receive);
        packet.WriteUInt8((byte)ChatType.Notice);
        packet.WritePlayerText("The smith had a lucky hand: a sword of Hollowbrook shines like new.", ChatLimits.MaxTextBytes);
        return packet;
    }
}
