using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Cubes hold elixirs of one kind. They are sold shut, with some in them.</summary>
sealed class CubeAnswers : ISubject
{
    const byte Accepted = 1, PutIn = 39, TakeOut = 40, Used = 41, Open = 42;
    const ushort InvalidTarget = 3;
    const uint SoldWith = 3;

    public bool Change(ServerClient client, PracticeCharacter who, Packet request)
    {
        var (bag, operation) = (who.Belongings, request.GetBytes()[0]);
        if (operation is not (PutIn or TakeOut or Open))
            return false;
        if (operation == TakeOut)
            request.ReadUInt32();
        var from = request.ReadUInt8();
        var answer = new Packet(InventoryProtocol.MoveResponse);
        answer.WriteUInt8Array([Accepted, operation]);
        if (operation == Open)
        {
            if (!IsCube(from, out var shut) || shut.Inside != null)
                return Refuse();
            bag.Put(from, shut with { Inside = SoldWith });
            answer.WriteUInt8(from);
            answer.WriteUInt32(SoldWith);
            client.Send(answer);
            return true;
        }
        var (to, count) = (request.ReadUInt8(), request.ReadUInt16());
        if (operation == PutIn)
        {
            if (IsCube(to, out var cube) && cube.Inside == null)
                client.Send(Notices.Announces("Open the cube first: use it in your bag."));
            if (!IsCube(to, out cube) || cube.Inside is not { } held || !bag.Places.TryGetValue(from, out var goods) || goods.Item != Names.Objects.Elixir || count != goods.Count)
                return Refuse();
            bag.Put(to, cube with { Inside = held + count });
            bag.Take(from);
        }
        else
        {
            if (!IsCube(from, out var cube) || cube.Inside is not > 0 || count != 1 || !bag.Free.Contains(to))
                return Refuse();
            bag.Put(from, cube with { Inside = cube.Inside - 1 });
            bag.Put(to, new(Names.Objects.Elixir));
            answer.WriteUInt32(Names.Objects.Elixir);
        }
        answer.WriteUInt8Array([from, to]);
        answer.WriteUInt16(count);
        client.Send(answer);
        return true;

        bool IsCube(byte place, out Goods cube) => bag.Places.TryGetValue(place, out cube) && cube.Item == Names.Objects.ElixirCube;

        bool Refuse()
        {
            BagAnswers.Refuse(client, InvalidTarget);
            return true;
        }
    }

    /// <summary>One of what it holds is used up where it lies.</summary>
    public static void UseOne(ServerClient client, PracticeCharacter who, byte place)
    {
        var cube = who.Belongings.Places[place];
        who.Belongings.Put(place, cube with { Inside = cube.Inside - 1 });
        var answer = new Packet(InventoryProtocol.MoveResponse);
        answer.WriteUInt8Array([Accepted, Used, place]);
        answer.WriteUInt32(cube.Inside!.Value);
        answer.WriteUInt16(1);
        client.Send(answer);
    }
}
