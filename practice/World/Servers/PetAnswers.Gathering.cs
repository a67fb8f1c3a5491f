using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

// Piglets fetch what they are sent for.
sealed partial class PetAnswers
{
    const ushort NotNow = PetPicker.NotYet, InvalidTarget = 3, LoadIsFull = 0x18B4;
    const float Snout = 6;

    void Fetch(Piglet piglet, Drop prey)
    {
        if (village.ClientOf(piglet.Owner) is not { } client)
            return;
        if (!village.Holds(prey))
            TellFetched(client, piglet, prey.Id, InvalidTarget);
        else if (Walk.Distance(piglet.Walk.Place, prey.Walk.Place) > Snout)
        {
            if (!piglet.Walk.Moves)
                Send(piglet, prey.Walk.Place, Snout / 2);
            return;
        }
        else
            Take(client, piglet, prey);
        piglet.Prey = null;
    }

    /// <summary>Gold goes into its owner's purse.</summary>
    void Take(ServerClient client, Piglet piglet, Drop prey)
    {
        var taken = new Packet(InventoryProtocol.MoveResponse);
        if (prey.Goods.Item == Names.Objects.Gold)
        {
            piglet.Owner.Belongings.Gold += prey.Goods.Count;
            taken.WriteUInt8Array([Accepted, InventoryProtocol.OpPickUpFor]);
            taken.WriteUInt32(piglet.Id);
            taken.WriteUInt8(InventoryProtocol.GoldSlot);
            taken.WriteUInt32(prey.Goods.Count);
        }
        else if (piglet.Load.Join(prey.Goods) is var (place, whole))
        {
            taken.WriteUInt8Array([Accepted, InventoryProtocol.OpPetPickUp]);
            taken.WriteUInt32(piglet.Id);
            taken.WriteUInt8(place);
            CharacterRecords.WriteGoods(taken, whole);
        }
        else
        {
            TellFetched(client, piglet, prey.Id, LoadIsFull);
            return;
        }
        village.Remove(prey);
        village.Tell(piglet, Notices.PicksUp(piglet, prey));
        client.Send(taken);
        TellFetched(client, piglet, prey.Id, 0);
        village.Look();
    }

    /// <param name="error">0 when it has it.</param>
    static void TellFetched(ServerClient client, Piglet piglet, uint prey, ushort error)
    {
        var packet = new Packet(CosProtocol.CommandResponse);
        packet.WriteUInt8Array([error == 0 ? Accepted : Refused, CosProtocol.PickupCommand]);
        if (error != 0)
            packet.WriteUInt16(error);
        packet.WriteUInt32Array<uint>([piglet.Id, prey]);
        client.Send(packet);
    }
}
