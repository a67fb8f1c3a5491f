using KestravaSecurityApi;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Tests.Core.Files;
using Some = ZyrMobile.Practice.Servers.Goods;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>A player with all that he owns, as his game believes it, beside the books that the server keeps of him.</summary>
sealed class Owner
{
    readonly Visitor player;

    Owner(PracticeServers servers, Visitor player)
    {
        (this.player, Bag) = (player, new(player.Me));
        Client = servers.Agent.Clients.Single(client => client.Character?.Name == player.Me.Name);
    }

    public Inventory Bag { get; }
    public Storage Storage { get; } = new();
    public GameData Data => player.Data;
    public IEnumerable<SpawnedObject> Around => player.Around.Values;

    /// <summary>The server's end of the line.</summary>
    public ServerClient Client { get; }
    public Belongings Books => Client.Character!.Belongings;

    /// <summary>How many requests were done, and how many refused.</summary>
    public int Done { get; private set; }
    public int Refused { get; private set; }

    public static async Task<Owner> Enter(PracticeServers servers, PracticeFiles practice, string user)
    {
        var owner = new Owner(servers, await Visitor.Enter(servers, practice, user));
        await owner.Ask(StorageProtocol.RequestData(0, 0));
        return owner;
    }

    /// <summary>Sends a request and takes up all that the server says to it.</summary>
    public async Task Ask(Packet? request)
    {
        if (request == null)
            return;
        player.Send(request);
        await Hear();
    }

    public Task Ask(Packet request, ushort answer)
    {
        player.Send(request);
        return Until(answer);
    }

    /// <summary>Takes up what the server has said so far.</summary>
    public Task Hear()
    {
        player.Send(NpcProtocol.Close(0));
        return Until(NpcProtocol.CloseResponse);
    }

    public async Task Until(ushort opcode)
    {
        ushort last;
        do
        {
            var packet = await player.Receive();
            last = packet.Opcode;
            Follow(packet);
        }
        while (last != opcode);
    }

    /// <summary>Sends a request, and the line is cut before the answer.</summary>
    public void AskAndLeave(Packet? request)
    {
        if (request != null)
            player.Send(request);
        player.Dispose();
    }

    /// <summary>Where the game and the server say different things; empty when they agree.</summary>
    public string Differences()
    {
        IEnumerable<(string Where, string Game, string Server)> all =
        [
            .. Compare("place", Bag.Slots, Books.Places), .. Compare("avatar", Bag.Avatars, Books.Avatars), .. Compare("storage", Storage.Items, Books.Stored),
            ("gold", $"{Bag.Gold}", $"{Books.Gold}"), ("stored gold", $"{Storage.Gold}", $"{Books.StoredGold}"),
        ];
        return string.Join(", ", all.Where(static each => each.Game != each.Server).Select(static each => $"{each.Where}: {each.Game}, not {each.Server}"));
    }

    static IEnumerable<(string, string, string)> Compare(string what, Dictionary<byte, ZyrItem> items, IReadOnlyDictionary<byte, Some> books) =>
        items.Keys.Union(books.Keys).Select(place => ($"{what} {place}",
            items.TryGetValue(place, out var item) ? $"{item.Stack} × {item.RefItemId} +{item.Plus}" : "nothing",
            books.TryGetValue(place, out var goods) ? $"{goods.Count} × {goods.Item} +{goods.Plus}" : "nothing"));

    // As the world does it.
    void Follow(Packet packet)
    {
        switch (packet.Opcode)
        {
            case InventoryProtocol.MoveResponse:
                var answer = InventoryProtocol.ReadMove(packet, Data);
                Bag.Apply(answer);
                Storage.Apply(answer, Bag);
                Count(answer.Success);
                break;
            case InventoryProtocol.UseResponse:
                var use = InventoryProtocol.ReadUse(packet);
                Bag.Apply(use);
                Count(use.Success);
                break;
            case StateProtocol.Points when packet.ReadUInt8() == 1:
                Bag.Gold = packet.ReadUInt64();
                break;
            case StorageProtocol.Begin:
                Storage.Gold = packet.ReadUInt64();
                break;
            case StorageProtocol.Data:
                StorageProtocol.ReadContents(packet, Data, Storage);
                break;
        }
    }

    void Count(bool done) => (Done, Refused) = done ? (Done + 1, Refused) : (Done, Refused + 1);
}
