using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>What everybody is told now and then: a stall, a beast in the hills, a smith's lucky hand.</summary>
sealed class News(Village village, ServerSwitches switches) : ISubject
{
    const ushort MonsterAppeared = 3077;

    double last = ServerTime.Seconds;
    int next;

    public void Live()
    {
        if (switches.News == 0 || ServerTime.Seconds - last < switches.News)
            return;
        last = ServerTime.Seconds;
        var piece = (next++ % 3) switch { 0 => Stall(), 1 => Beast(), _ => Smith() };
        if (piece == null)
            return;
        // Whoever fights in the ring has no ear for it.
        foreach (var client in village.Players().Where(static client => !client.Character!.InRing))
            client.Send(piece);
    }

    static Packet Stall() => Notices.Announces("Sedge sells odds and ends, south of the village square.");

    /// <summary>Null while nobody could find him.</summary>
    Packet? Beast()
    {
        if (!village.All.OfType<Creature>().Any(static beast => beast is { Body: Names.Objects.BoarKing, IsDead: false }))
            return null;
        var packet = new Packet(NoticeProtocol.UniqueNotify);
        packet.WriteUInt16(MonsterAppeared);
        packet.WriteUInt32(Names.Objects.BoarKing);
        return packet;
    }

    // Who taps the line in the chat sees the sword.
    static Packet Smith()
    {
        const byte plus = 5;

        var sword = new Packet(0);
        CharacterRecords.WriteGoods(sword, new(Names.Objects.FineSword, Plus: plus));
        var packet = new Packet(ChatProtocol.Receive);
        packet.WriteUInt8((byte)ChatType.Global);
        packet.WriteAscii(TextNotification.Sender);
        packet.WriteAscii($"The smith had a lucky hand. This one (+{plus}) he keeps: {{ITEM:{Names.Objects.FineSword}:{Convert.ToHexString(sword.GetBytes())}}}");
        packet.WriteUInt8Array([(byte)TextNotification.Alert.Green, (byte)ChatType.Global, 0, 0]);
        packet.WriteUInt32(TextNotification.DefaultColor);
        return packet;
    }
}
