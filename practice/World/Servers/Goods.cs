using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Some things of one kind; gold is one, too.</summary>
/// <param name="Wear">How much of its durability is gone.</param>
public readonly record struct Goods(uint Item, uint Count = 1, byte Plus = 0, uint Wear = 0)
{
    const int Holes = 3;

    /// <summary>How well it is made, five bits for each stat.</summary>
    public ulong Make { get; init; }

    /// <summary>Magic options by id.</summary>
    public IReadOnlyDictionary<uint, uint>? Options { get; init; }

    /// <summary>What sits in its sockets: null for no hole, 0 for an empty one.</summary>
    public IReadOnlyList<uint?> Sockets { get => field ?? new uint?[Holes]; init; }

    /// <summary>How many things a cube holds; null until it is opened.</summary>
    public uint? Inside { get; init; }

    /// <summary>Where the pet is that a collar or basket calls; 0 until somebody has called it.</summary>
    public byte Pet { get; init; }
    public const byte PetIsOut = 2, PetRests = 3, PetHasFallen = 4;

    /// <summary>The high elixir that it was given, 0 for none.</summary>
    public uint HighElixir { get; init; }

    /// <summary>Tells it from others that look the same; 0 until it has lain in a bag. No client ever hears of it.</summary>
    internal uint Which { get; init; }

    /// <summary>As a player means it who uses it or wears it.</summary>
    public Aim ToAim() => Type.IsEtc ? new(AimKind.Thing, Kind.Code) : new(AimKind.Thing, $"{Kind.Code} {Which}", $"{Kind.Code}+{Plus} (number {Which})");

    ItemKind Kind => ObjectTables.ItemKinds[Item];

    /// <summary>The row of a code name.</summary>
    public static uint IdOf(string code) => ObjectTables.ItemKinds.First(kind => kind.Value.Code == code).Key;

    public static bool Exists(uint item) => ObjectTables.ItemKinds.ContainsKey(item);

    /// <summary>What one is worth by the game's tables.</summary>
    public static uint PriceOf(uint item) => ObjectTables.ItemKinds[item].Price;

    public TypeId Type => Kind.Type;

    /// <summary>How many lie in one place of a bag.</summary>
    public uint Most => Kind.Most;

    /// <summary>What a keeper takes for them.</summary>
    public uint KeepingFee => Math.Max(1, Count * Kind.KeepingFee);

    /// <summary>Shops don't give it back, as players are told when they sell it.</summary>
    public bool IsSoldForGood => StoreRules.NoBuyBack(new() { CodeName = Kind.Code, Type = Type });

    /// <summary>What a shop pays for them.</summary>
    public ulong Worth => (ulong)Count * Kind.Worth;
    public uint Durability => Kind.Durability - Wear;

    /// <summary>What a piece of equipment is good for, as its card says; null for all else.</summary>
    public ItemStats? Stats => ItemStats.Compute(Type, Kind.Info, Make, Plus + (HighElixir != 0 ? (int)AlchemyAnswers.HighPlus : 0), 0, 0, 0);

    /// <summary>Whether it is what somebody searches for.</summary>
    /// <param name="degree">0 for any.</param>
    public bool IsOf(uint group, byte degree) => WorldTables.StallGroup(Type) == group && (degree == 0 || Kind.Info?.Degree == degree);

    /// <summary>Who may wear it; null for what nobody wears.</summary>
    public ItemInfo? Wearer => Type.IsEquipment ? Kind.Info : null;

    /// <summary>Whether it leaves no hand for a shield.</summary>
    public bool IsTwoHanded => Kind.Info is { TwoHanded: true };

    /// <summary>What it costs to mend them: at least one piece of gold a point.</summary>
    public ulong RepairCost => (ulong)(Wear * Math.Max(1f, (float)Kind.RepairCost / Math.Max(1, Kind.Durability)));
}
