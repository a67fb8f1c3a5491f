using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Things that work for a time and stand beside the buffs: a lantern that can be put out, a fair's ticket, and a hamper with drinks.</summary>
sealed class BoardAnswers(Village village, ServerSwitches switches) : ISubject
{
    const byte Accepted = 1, Refused = 2, Category = 3, Lit = 0, Out = 1;
    const ushort CannotBeUsed = 6206;
    const uint Day = 24 * 3600;

    /// <summary>Fighting time that a day allows.</summary>
    public const uint DailySeconds = 2 * 3600;

    /// <summary>What a full hamper holds.</summary>
    public const uint Drinks = 2;

    readonly Dictionary<uint, uint> drinksLeft = [];
    readonly HashSet<uint> lanternsOut = [];

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(BoardItems.PauseOpcode, (client, who, request) =>
        {
            request.ReadUInt8();
            if (request.ReadUInt8() == Out)
                lanternsOut.Add(who.Id);
            else
                lanternsOut.Remove(who.Id);
            client.Send(Lantern(who));
        });
        server.OnPlayer(CompositeItemRules.UseRequestOpcode, Drink);
    }

    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        if (!switches.Passes)
            return;
        client.Send(Lantern(who));
        var ticket = new Packet(BoardItems.TicketAdded);
        ticket.WriteUInt32Array<uint>([0, 6 * 3600, Names.Objects.FairTicket]);
        client.Send(ticket);
        var hamper = new Packet(BoardItems.LinkedAdded);
        hamper.WriteUInt32Array<uint>([Names.Objects.Hamper, 2 * Day, Names.Objects.Potion]);
        hamper.WriteUInt8((byte)drinksLeft.GetValueOrDefault(who.Id, Drinks));
        client.Send(hamper);
    }

    Packet Lantern(PracticeCharacter who)
    {
        var packet = new Packet(BuffProtocol.RemainTime);
        packet.WriteUInt8Array([Category, BoardItems.PutMode]);
        packet.WriteUInt32Array<uint>([Names.Objects.Lantern, 5 * Day, DailySeconds / 2]);
        packet.WriteUInt8(lanternsOut.Contains(who.Id) ? Out : Lit);
        return packet;
    }

    void Drink(ServerClient client, PracticeCharacter who, Packet request)
    {
        var (hamper, drink) = (request.ReadUInt32(), request.ReadUInt32());
        var left = drinksLeft.GetValueOrDefault(who.Id, Drinks);
        if (!switches.Passes || hamper != Names.Objects.Hamper || drink != Names.Objects.Potion || left == 0)
        {
            client.Send(BoardItems.LinkedUsed, Refused, CannotBeUsed & 0xFF, CannotBeUsed >> 8);
            return;
        }
        drinksLeft[who.Id] = left - 1;
        var answer = new Packet(BoardItems.LinkedUsed);
        answer.WriteUInt8(Accepted);
        answer.WriteUInt32Array<uint>([hamper, drink]);
        client.Send(answer);
        BagAnswers.Heal(village, who, drink);
    }
}
