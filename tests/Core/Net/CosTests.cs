namespace ZyrMobile.Tests.Core.Net;

/// <summary>The player's pets and what they carry.</summary>
public sealed class CosTests
{
    const uint Horse = 21, Cart = 22, Growing = 23;

    static readonly GameData data = Make();

    [Fact]
    public void APetIsReadByItsKind()
    {
        var horse = CosProtocol.ReadInfo(Received.Of(CosProtocol.Information, 7, 0, 0, 0, (byte)Horse, 0, 0, 0, 90, 0, 0, 0, 0, 0, 0, 0, 0), data);
        Assert.Equal((7u, CosKind.Horse, 90u, false), (horse.UniqueId, horse.Kind, horse.Hp, horse.HasInventory));

        // Two arrows in place 1 of 3.
        var cart = CosProtocol.ReadInfo(CartWith(3, 1), data);
        Assert.Equal((CosKind.Transport, 3, 2), (cart.Kind, cart.InventorySize, cart.Items[1].Stack));
        Assert.Throws<FormatException>(() => CosProtocol.ReadInfo(CartWith(1, 1), data));
        Assert.Throws<FormatException>(() => CosProtocol.ReadInfo(CartWith(3, 1, 2, 1), data));

        var pet = CosProtocol.ReadInfo(Received.Of(CosProtocol.Information, [8, 0, 0, 0, (byte)Growing, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, .. new byte[8], 3, 0x10, 0x27,
            1, 0, 0, 0, 2, 0, (byte)'P', (byte)'o', 0, 9, 0, 0, 0, 13]), data);
        Assert.Equal((CosKind.AttackPet, "Po", 0), (pet.Kind, pet.Name, pet.InventorySize));
        Assert.Throws<FormatException>(() => CosProtocol.ReadInfo(Received.Of(CosProtocol.Information, [8, 0, 0, 0, 99, .. new byte[12]]), data));
    }

    [Fact]
    public void ACartIsLoadedAndUnloadedAsTheServerSays()
    {
        var roster = new CosRoster();
        roster.Add(new() { UniqueId = 1, Kind = CosKind.Horse });
        Assert.True(roster.Add(CosProtocol.ReadInfo(CartWith(3, 1), data)));
        var cart = roster.First(CosKind.Transport)!;
        Assert.Equal((cart, cart), (roster.Selected, roster.Get(9)));
        var good = new ShopGood { Item = data.Items!.Get(Goods.Arrows) };

        Do(0x13, 9, 0, 0, 0, 0, 4, 1, 0, 30, 0); // bought: 30 into place 0
        Do(0x10, 9, 0, 0, 0, 1, 0, 2, 0); // the two join them
        Do(0x14, 9, 0, 0, 0, 0, 12, 0, 5, 0, 0, 0); // 12 sold
        Assert.Equal((20, 1), (cart.Items[0].Stack, cart.Items.Count));
        Do(0x14, 1, 0, 0, 0, 0, 12, 0, 5, 0, 0, 0); // of somebody else's bag
        Do(0x13, 9, 0, 0, 0, 0, 4, 1, 3, 1, 0); // into a place that there isn't
        Assert.Single(cart.Items);

        // A smaller bag loses what lay past its end.
        roster.Apply(CosProtocol.ReadUpdate(Received.Of(CosProtocol.Update, 9, 0, 0, 0, 2, 0, 0), data));
        Assert.Equal((0, 0), (cart.InventorySize, cart.Items.Count));
        roster.Apply(CosProtocol.ReadUpdate(Received.Of(CosProtocol.Update, 9, 0, 0, 0, 1), data));
        Assert.Equal((1, 1u), (roster.Count, roster.Selected!.UniqueId));

        void Do(params byte[] answer) => roster.Apply(InventoryProtocol.ReadMove(Received.Of(InventoryProtocol.MoveResponse, [1, .. answer]), data), (_, place) => place == 4 ? good : null);
    }

    /// <summary>A cart with two arrows in each of some places.</summary>
    static KestravaSecurityApi.Packet CartWith(byte size, params byte[] places) => Received.Of(CosProtocol.Information, [9, 0, 0, 0, (byte)Cart, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, size,
        (byte)places.Length, .. places.SelectMany(static place => new byte[] { place, 0, 0, 0, 0, (byte)Goods.Arrows, 0, 0, 0, 2, 0 }), 0, 0, 0, 0]);

    static GameData Make()
    {
        var made = new GameData { Items = Goods.Data.Items, Characters = new() };
        foreach (var (id, kind) in new[] { (Horse, 1), (Cart, 2), (Growing, 3) })
            made.Characters.AddRow($"1\t{id}\tCOS_{id}\t\t\t\t\t0\t1\t1\t2\t3\t{kind}");
        return made;
    }
}
