namespace ZyrMobile.Tests.Core.Net;

/// <summary>A few kinds of items.</summary>
static class Goods
{
    public const uint Sword = 1, Arrows = 2, Potion = 3, Scroll = 4, Cube = 5, Spirit = 6, Dress = 7;
    public const int MaxStack = 50;

    public static readonly GameData Data = Make();

    public static ZyrItem Item(uint id, ushort stack = 1) => new() { RefItemId = id, Ref = Data.Items!.Get(id), Stack = stack };

    static GameData Make()
    {
        var data = new GameData { Items = new(), Characters = new() };
        foreach (var (id, type) in new[] { (Sword, "1\t6\t2"), (Arrows, "3\t4\t1"), (Potion, "3\t1\t1"), (Scroll, "3\t3\t1"), (Cube, "2\t3\t1"), (Spirit, "1\t14\t1"), (Dress, "1\t13\t2") })
        {
            data.Items.AddRow($"1\t{id}\tROW_{id}\t\t\t\t\t0\t0\t3\t{type}");
            data.Items.Get(id)!.Item = new() { MaxStack = type[0] == '3' ? MaxStack : 1 };
        }
        return data;
    }
}
