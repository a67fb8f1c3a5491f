using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>What a player has left with the innkeeper, and its way there and back.</summary>
sealed class StorageAnswers : ISubject
{
    const byte Accepted = 1;
    const ushort InvalidTarget = 3, NotEnoughGold = 6159;

    public void AddTo(PacketServer server) => server.OnPlayer(StorageProtocol.DataRequest, static (client, who, _) =>
    {
        client.Send(StorageProtocol.DataResponse, Accepted);
        var begin = new Packet(StorageProtocol.Begin);
        begin.WriteUInt64(who.Belongings.StoredGold);
        client.Send(begin);
        var contents = new Packet(StorageProtocol.Data);
        contents.WriteUInt8Array([Belongings.StorageSize, (byte)who.Belongings.Stored.Count]);
        foreach (var (place, goods) in who.Belongings.Stored)
        {
            contents.WriteUInt8(place);
            CharacterRecords.WriteGoods(contents, goods);
        }
        client.Send(contents);
        client.Send(StorageProtocol.End);
    });

    public bool Change(ServerClient client, PracticeCharacter who, Packet request)
    {
        var belongings = who.Belongings;
        var operation = request.GetBytes()[0];
        switch (operation)
        {
            case StorageProtocol.OpMove:
                byte from = request.ReadUInt8(), to = request.ReadUInt8();
                var count = request.ReadUInt16();
                Answer(belongings.Arrange(from, to, count), [from, to, (byte)count, (byte)(count >> 8)]);
                return true;
            case StorageProtocol.OpPut:
                byte place = request.ReadUInt8(), shelf = request.ReadUInt8();
                var fee = belongings.Places.GetValueOrDefault(place) is { Item: not 0 } kept ? kept.KeepingFee : 0;
                var canPay = belongings.Gold >= fee;
                if (!Answer(canPay && belongings.Store(place, shelf), [place, shelf], canPay ? InvalidTarget : NotEnoughGold))
                    return true;
                belongings.Gold -= fee;
                client.Send(Notices.Gold(who));
                return true;
            case StorageProtocol.OpTake:
                (shelf, place) = (request.ReadUInt8(), request.ReadUInt8());
                Answer(belongings.Fetch(shelf, place), [shelf, place]);
                return true;
            case StorageProtocol.OpGoldIn or StorageProtocol.OpGoldOut:
                var (amount, isIn) = (request.ReadUInt64(), operation == StorageProtocol.OpGoldIn);
                if (!Answer(amount > 0 && amount <= (isIn ? belongings.Gold : belongings.StoredGold), BitConverter.GetBytes(amount), NotEnoughGold))
                    return true;
                (belongings.Gold, belongings.StoredGold) = isIn
                    ? (belongings.Gold - amount, belongings.StoredGold + amount)
                    : (belongings.Gold + amount, belongings.StoredGold - amount);
                client.Send(Notices.Gold(who));
                return true;
            default:
                return false;
        }

        bool Answer(bool done, ReadOnlySpan<byte> what, ushort refusal = InvalidTarget)
        {
            if (done)
                client.Send(InventoryProtocol.MoveResponse, [Accepted, operation, .. what]);
            else
                BagAnswers.Refuse(client, refusal);
            return done;
        }
    }
}
