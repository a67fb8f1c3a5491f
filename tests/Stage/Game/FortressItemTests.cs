using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class FortressItemTests
{
    const byte Place = 13;

    readonly List<string> heard = [];
    readonly PacketRouter router = new();
    bool isDrinking;
    FortressFacts facts = new(true, FortressHere: 3, WarHere: true, false, "Millers", null, null);

    [Fact]
    public void ACampIsBuiltOnTheSpotThatWasTapped()
    {
        using var stage = new ModelStage();
        var camp = new ZyrItem { RefItemId = 5, Ref = new() { Id = 5, CodeName = "ITEM_FORT_MANUAL_BATTLECAMP", Type = new(0, 0, 3, 3, 3, 8), Item = new() { Range = 105 } } };
        camp.Ref.Item.Params[4] = 2;
        var me = new MyCharacter { UniqueId = 7, Name = "Ada", InventorySize = 20, WorldId = 10, Inventory = { new(Place, camp) } };
        var world = new WorldServices
        {
            Data = new() { Items = new(), Characters = new() }, Me = me, Inventory = new(me), Player = new SceneObject("me").Add<ZyrEntity>(), TrySendPacket = Send,
            SystemLineSource = (text, _) => heard.Add(text), ScenePositionSource = static (_, x, y, z) => new(x, y, z),
        };
        var guild = new ZyrGuildFeature();
        guild.Attach(world, new());
        guild.Guild.Exists = true;
        guild.Guild.Members.Add(new() { Name = "Ada", SiegePosition = 2 });
        var items = new ZyrBagItemsFeature(() => facts, static () => false) { Spots = Task.FromResult(Spots(30, 60, 500)) };
        items.Attach(world, router);
        (Action Done, Action Cancel)? cast = null;
        ZyrBagItemsFeature.OpenCastBar = (_, _, done, cancel) => (cast = (done, cancel)) != null;
        ZyrBagItemsFeature.CloseCastBar = () => heard.Add("closed");
        try
        {
            // Beside the models a tap is the world's, and ends the choice.
            Use();
            Assert.False(items.StructureTap(At(45)));
            Assert.False(items.StructureTap(At(60)));
            Use();
            Assert.True(items.StructureTap(At(60)) && items.PlacementTap(null));
            cast!.Value.Done();
            Assert.Equal(["704C item use: 0DEC41030000003C000000"], heard);

            // A blow ends the work, a drink doesn't.
            heard.Clear();
            Health(50);
            Use();
            items.StructureTap(At(30));
            Health(60);
            Assert.Empty(heard);
            Health(40);
            Assert.Equal(["closed", FortressStructureItems.InterruptFallback], heard);
            Assert.False(items.PlacementTap(null));

            // The server takes nothing while it owes the answer to a potion. What has been used meanwhile isn't used again.
            heard.Clear();
            foreach (var used in new[] { 0, 1 })
            {
                BuildWhileDrinking();
                items.Tick(0);
                Assert.Equal(used, heard.Count);
                if (used > 0)
                    Hear(InventoryProtocol.UseResponse, 1, Place, 1, 0, 0xEC, 0x41);
                isDrinking = false;
                items.Tick(0);
                items.Tick(0);
                Assert.Single(heard);
            }

            // Nor does anything leave behind the loading picture.
            BuildWhileDrinking();
            isDrinking = false;
            world.RaiseTeleportStarted();
            items.Tick(0);
            Assert.Single(heard);

            heard.Clear();
            facts = facts with { WarHere = false };
            Use();
            Assert.False(items.StructureTap(At(30)));
            Assert.Empty(heard);
        }
        finally
        {
            items.Detach();
            guild.Detach();
        }

        void Use() => items.Open(Place, camp, BagUse.Fortress);

        void BuildWhileDrinking()
        {
            isDrinking = true;
            Use();
            items.StructureTap(At(60));
            cast!.Value.Done();
        }
    }

    // From above onto a point of the way ahead.
    static Ray At(float x) => new(new(x, 100, 0), new(0, -1, 0));

    static FortressStructureSpots Spots(params int[] places) => FortressStructureSpots.Load(
        places.Select(static x => $"1\t{x}\tcamp{x}\tHEADQUARTERS\t0\t0\t0\t0\t0\tTENT\tFORT"),
        string.Concat(places.Select(static x => $"1 0 0 0 {BitConverter.SingleToUInt32Bits(x):X8} 0 0 0 \"camp{x}\"\n")),
        ["10\tFORT\t0\t0\t0\tGROUP"], ["GROUP\tREF_SIEGE_FORTRESS\t0\tHILL"], null);

    void Health(byte hp) => Hear(CombatProtocol.Vitals, 7, 0, 0, 0, 1, 0, 1, hp, 0, 0, 0);

    void Hear(ushort opcode, params byte[] body)
    {
        var packet = new Packet(opcode, false, false, body);
        packet.Lock();
        router.Notify(packet);
    }

    bool Send(Packet packet)
    {
        if (isDrinking)
            return false;
        heard.Add(Requests.Line(packet));
        return true;
    }
}
