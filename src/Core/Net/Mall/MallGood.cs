using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>A package in a place of a tab.</summary>
public sealed class MallGood
{
    public required MallPackage Package { get; init; }
    public required MallTab Tab { get; init; }
    public byte Slot { get; init; }

    /// <summary>When it is sold, in Unix seconds; both −1 for always.</summary>
    public long Begin { get; init; } = -1;
    public long End { get; init; } = -1;
}

/// <summary>What the mall sells as one thing.</summary>
public sealed class MallPackage
{
    public uint Id { get; init; }
    public string CodeName { get; init; } = "";

    /// <summary>Bits of <see cref="MallRules.TagNew"/> and its neighbours.</summary>
    public ushort SaleTag { get; init; }
    public string NameKey { get; init; } = "";
    public string DescKey { get; init; } = "";
    public string Icon { get; init; } = "";
    public List<MallPackageItem> Items { get; } = [];
    public PackagePayment Payment { get; } = new();

    /// <summary>What it cost before, 0 for nothing to compare with.</summary>
    public ulong OldPrice { get; set; }

    public ulong[] Cost => Payment.Cost;
    public int Devices { get => Payment.Devices; set => Payment.Devices = value; }
    public ulong Mirel => CostOf(MallRules.DeviceMirel);
    public bool IsBundle => Items.Count > 1;
    public MallPackageItem? First => Items.Count > 0 ? Items[0] : null;

    /// <param name="device">One of <see cref="MallRules.DeviceGold"/> and its neighbours.</param>
    public ulong CostOf(int device) => Payment.CostAt(PackagePayment.BitIndex(device));
    public bool HasDevice(int device) => Payment.Has(PackagePayment.BitIndex(device));
}

/// <summary>An item that a package turns into.</summary>
public sealed class MallPackageItem
{
    /// <summary>Null for one that the item tables lack.</summary>
    public RefObject? Item { get; init; }
    public string CodeName { get; init; } = "";
    public byte OptLevel { get; init; }
    public ulong Variance { get; init; }

    /// <summary>Durability of equipment, else the size of the stack; below 1 for what is sold by the piece.</summary>
    public int Data { get; init; }
    public List<MagParam> MagParams { get; } = [];

    public ZyrItem? AsItem() => ShopGood.MakeItem(Item, (ushort)Math.Clamp(Data, 1, ushort.MaxValue), Math.Max(0, Data), OptLevel, MagParams);
}

public sealed class MallTab
{
    public int Id { get; init; }
    public string Code { get; init; } = "";
    public string NameKey { get; init; } = "";

    /// <summary>Its place in the shop.</summary>
    public byte Index { get; init; }
    public required MallShop Shop { get; init; }

    /// <summary>By slot.</summary>
    public List<MallGood> Goods { get; } = [];
}

public sealed class MallShop
{
    public string Code { get; init; } = "";

    /// <summary>Its place in the mall, by which purchases name it.</summary>
    public byte Position { get; init; }
    public List<MallTab> Tabs { get; } = [];
}

public enum MallMenuKind { Shop, Hot, Basket }

/// <summary>A row of the mall's menu.</summary>
public sealed class MallMenuEntry
{
    public int Id { get; init; }
    public string ShopCode { get; init; } = "";
    public string TextKey { get; init; } = "";
    public string TabDdj { get; init; } = "";
    public string IconDdj { get; init; } = "";
    public MallMenuKind Kind { get; init; }
    public MallShop? Shop { get; set; }
}

/// <summary>A part of the main page.</summary>
/// <param name="Flag">The sale tag whose goods it shows.</param>
public sealed record MallHotSection(int Order, ushort Flag, string TextKey);
