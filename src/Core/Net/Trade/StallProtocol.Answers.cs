using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What the server tells of stalls.
public static partial class StallProtocol
{
    public const ushort OpenResponse = 0xB0B1, CloseResponse = 0xB0B2, VisitResponse = 0xB0B3, BuyResponse = 0xB0B4, LeaveResponse = 0xB0B5;
    public const ushort UpdateResponse = 0xB0BA, Event = 0x30B7, Opened = 0x30B8, Closed = 0x30B9, Renamed = 0x30BB;

    /// <summary>What the stall's owner reads.</summary>
    public const string NetworkRegisteredKey = "UIIT_MSG_WARENETWORK_REGIST_SUCCESS";

    const byte EndOfGoods = 0xFF;

    /// <summary>What the player is told after a change of his stall.</summary>
    /// <param name="ConditionKey">Text key when the stall opened or closed for buyers.</param>
    /// <param name="MessageCode">A message of the stall network; 0 for none.</param>
    /// <param name="OnlyInTown">The stall network takes no goods here.</param>
    public readonly record struct UpdateNotes(byte Kind, string? ConditionKey, bool NetworkRegistered, ushort MessageCode, bool OnlyInTown);

    public static string Cut(string? text) => text is not { Length: > MaxTextLength } ? text ?? "" : text[..MaxTextLength];

    /// <summary>What stands over a stall.</summary>
    public static string ReadTitle(Packet packet) => Cut(packet.ReadName());

    /// <summary>Another player's stall. One that can't be read changes nothing.</summary>
    public static void ReadVisit(Packet packet, GameData data, Stall stall)
    {
        var owner = packet.ReadUInt32();
        var message = packet.ReadAscii();
        var selling = packet.ReadUInt8() == 1;
        packet.ReadUInt8();
        var goods = ReadGoods(packet, data);
        int count = packet.ReadUInt8();
        if (packet.RemainingRead() < count * sizeof(uint))
            throw new FormatException($"visitor count {count}");
        (stall.OwnerUid, stall.Message, stall.Selling) = (owner, Cut(message), selling);
        Take(goods, stall);
        stall.Visitors.Clear();
        stall.Visitors.AddRange(packet.ReadUInt32Array(count));
    }

    /// <summary>The server made the change that the owner asked for.</summary>
    public static UpdateNotes ReadUpdate(Packet packet, GameData data, Stall stall)
    {
        // Notes that say nothing new: the change is also in the network.
        const ushort priceInNetwork = 4, addedToNetwork = 2, removedFromNetwork = 5;

        var kind = packet.ReadUInt8();
        var notes = new UpdateNotes { Kind = kind };
        switch (kind)
        {
            case UpdatePrice:
                var good = stall.Get(packet.ReadUInt8());
                var (count, each) = (packet.ReadUInt16(), packet.ReadUInt64());
                notes = notes with { MessageCode = Unless(priceInNetwork) };
                if (good != null)
                    (good.Count, good.Price) = (count, each);
                break;
            case UpdateAdd or UpdateRemove:
                notes = notes with { MessageCode = Unless(kind == UpdateAdd ? addedToNetwork : removedFromNetwork) };
                Take(ReadGoods(packet, data), stall);
                break;
            case UpdateSelling:
                notes = ReadSelling(packet, stall, notes);
                break;
            case UpdateMessage:
                stall.Message = Cut(packet.ReadAscii());
                break;
        }
        stall.NotifyChanged();
        return notes;

        ushort Unless(ushort usual) => packet.ReadUInt16() is var note && note == usual ? (ushort)0 : note;
    }

    /// <summary>Somebody came, went or bought something.</summary>
    /// <param name="mine">My bag when the stall is mine: what was sold leaves it.</param>
    /// <param name="lines">Gets what the stall's chat tells of a sale.</param>
    /// <param name="feePercent">Of the stall network; −1 when it doesn't run.</param>
    /// <returns>True after a sale.</returns>
    public static bool ReadEvent(Packet packet, GameData data, Stall stall, Inventory? mine, List<string> lines, int feePercent)
    {
        const byte left = 1, came = 2, sold = 3, soldByNetwork = 4;

        var kind = packet.ReadUInt8();
        switch (kind)
        {
            case left:
                stall.Visitors.Remove(packet.ReadUInt32());
                break;
            case came:
                var visitor = packet.ReadUInt32();
                if (stall.Visitors.Count < MaxVisitors && !stall.Visitors.Contains(visitor))
                    stall.Visitors.Add(visitor);
                break;
            case sold or soldByNetwork:
                var slot = packet.ReadUInt8();
                var buyer = Cut(packet.ReadName());
                var goods = ReadGoods(packet, data);
                if (stall.Get(slot) is { } good)
                {
                    if (mine != null)
                        TakeSold(mine, good);
                    TellSale(good, buyer, kind == soldByNetwork, mine != null, data, lines, feePercent);
                }
                Take(goods, stall);
                break;
        }
        stall.NotifyChanged();
        return kind is sold or soldByNetwork;
    }

    static UpdateNotes ReadSelling(Packet packet, Stall stall, UpdateNotes notes)
    {
        const byte stopped = 0, started = 1;
        const ushort registered = 1, onlyInTown = 15434;

        var state = packet.ReadUInt8();
        var note = packet.ReadUInt16();
        if (state <= started)
            stall.Selling = state == started;
        return notes with
        {
            ConditionKey = state switch { started => "UIIT_STT_STALL_CONDITION_START", stopped => "UIIT_STT_STALL_CONDITION_END", _ => null },
            NetworkRegistered = note == registered,
            MessageCode = note == onlyInTown ? note : (ushort)0,
            OnlyInTown = note == onlyInTown,
        };
    }

    static Dictionary<byte, StallGood> ReadGoods(Packet packet, GameData data)
    {
        var goods = new Dictionary<byte, StallGood>();
        for (var read = 0; packet.ReadUInt8() is not EndOfGoods and var slot; read++)
        {
            if (slot >= Stall.Slots || read >= Stall.Slots)
                throw new FormatException($"stall slot {slot}");
            goods[slot] = new()
            {
                Item = ItemReader.Read(packet, data), BagSlot = packet.ReadUInt8(), Count = packet.ReadUInt16(), Price = packet.ReadUInt64(),
            };
        }
        return goods;
    }

    static void Take(Dictionary<byte, StallGood> goods, Stall stall)
    {
        stall.Goods.Clear();
        foreach (var (slot, good) in goods)
            stall.Goods[slot] = good;
        stall.NotifyChanged();
    }

    static void TakeSold(Inventory bag, StallGood good)
    {
        if (bag.Get(good.BagSlot) is not { } held)
            return;
        if (held.Ref is { Type.IsEtc: true } && held.Stack > good.Count)
            held.Stack -= good.Count;
        else
            bag.Slots.Remove(good.BagSlot);
        bag.NotifyChanged();
    }
}
