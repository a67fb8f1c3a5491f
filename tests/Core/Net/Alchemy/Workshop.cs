namespace ZyrMobile.Tests.Core.Net.Alchemy;

/// <summary>Things to fuse, and what the game's tables say of them.</summary>
static class Workshop
{
    public const uint Sword = 1, Helm = 2, Spirit = 3, Elixir = 4, Powder = 5, Advanced = 6, Cube = 7, StrStone = 8, AttackStone = 9,
        VoidRondo = 10, DestroyerRondo = 11, Material = 12, Tablet = 13, Fire = 14, Water = 15, SocketStone = 16, Puncher = 17, Remover = 18, Hat = 19;

    public static readonly GameData Game = Make();

    public static readonly ReinforceRules.Context Rules = new()
    {
        Params = Params,
        OptionName = static id => id switch { 1 => "MATTR_STR", 2 => "MATTR_REPAIR", 3 => "MATTR_ATHANASIA", _ => null },
        OptionGroups = static name => name == "MATTR_STR" ? ["weapon", "helm"] : null,
    };

    public static ZyrItem Item(uint id, ushort stack = 1) => new() { RefItemId = id, Ref = Game.Items!.Get(id), Stack = stack };

    /// <summary>A bag that has these things from its first place on.</summary>
    public static Inventory Bag(params ZyrItem[] items)
    {
        var bag = new Inventory(new() { InventorySize = 45 });
        for (var i = 0; i < items.Length; i++)
            bag.Slots[(byte)(13 + i)] = items[i];
        return bag;
    }

    public static ItemParams? Params(uint id)
    {
        return id switch
        {
            Elixir or Cube => Row([0x0601]), // armour and weapons
            Advanced => Row([0, 0, 0, 0, 6]),
            Powder => Row([2]),
            StrStone => Row([2], "MATTR_STR"),
            AttackStone => Row([2], null, null, null, "weapon"),
            Tablet => Row([2, 1], "FIRE", "WATER"),
            SocketStone => Row([0, 1]),
            _ => null,
        };

        static ItemParams Row(int[] numbers, params string?[] texts)
        {
            Array.Resize(ref numbers, ItemParams.ParamCount);
            Array.Resize(ref texts, ItemParams.DescCount);
            return new(numbers, texts, 0);
        }
    }

    static GameData Make()
    {
        var data = new GameData { Items = new(), Characters = new(), Names = null };
        foreach (var (id, name, type, itemClass) in new[]
        {
            (Sword, "SWORD", "1\t6\t2", 4), (Helm, "HELM", "1\t1\t1", 4), (Spirit, "SPIRIT", "1\t14\t1", 4), (Hat, "HAT", "1\t13\t1", 1),
            (Elixir, "ELIXIR", "3\t10\t1", 1), (Powder, "POWDER", "3\t10\t2", 1), (Advanced, "ADVANCED", "3\t10\t4", 2), (Cube, "CUBE", "2\t3\t1", 1),
            (StrStone, "STR_STONE", "3\t11\t1", 1), (AttackStone, "ATTACK_STONE", "3\t11\t2", 1), (VoidRondo, DisjointTab.VoidRondo, "3\t11\t6", 1),
            (DestroyerRondo, DismantleTab.DestroyerRondo, "3\t11\t6", 1), (Material, "MATERIAL", "3\t11\t4", 1), (Tablet, "TABLET", "3\t11\t3", 1),
            (Fire, "FIRE", "3\t11\t5", 1), (Water, "WATER", "3\t11\t5", 1), (SocketStone, "GEM", "3\t11\t8", 1), (Remover, "REMOVER", "3\t11\t9", 1), (Puncher, "PUNCHER", "3\t11\t10", 1),
        })
        {
            data.Items.AddRow($"1\t{id}\t{name}\t\t\t\t\t0\t0\t3\t{type}");
            data.Items.Get(id)!.Item = new() { MaxStack = type[0] == '3' ? 50 : 1, ItemClass = itemClass, MaxMagicOptions = 3 };
        }
        return data;
    }
}
