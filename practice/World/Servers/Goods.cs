using ZyrMobile.Data;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Some things of one kind; gold is one, too.</summary>
public readonly record struct Goods(uint Item, uint Count = 1, byte Plus = 0)
{
    static readonly Dictionary<uint, (TypeId Type, uint Most, uint KeepingFee)> Kinds = ObjectTables.ItemKinds();

    public TypeId Type => Kinds[Item].Type;

    /// <summary>How many lie in one place of a bag.</summary>
    public uint Most => Kinds[Item].Most;

    /// <summary>What a keeper takes for them.</summary>
    public uint KeepingFee => Math.Max(1, Count * Kinds[Item].KeepingFee);
}
