using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What the player tries on: one thing of each kind, in the order in which he did.</summary>
/// <param name="creature">A creature by its code name.</param>
public sealed class MallTryOn(Func<string, RefObject?> creature)
{
    readonly List<MallGood> goods = [];

    public IReadOnlyList<MallGood> Goods => goods;

    /// <summary>Items to wear.</summary>
    public List<uint> Ids => [.. goods.Where(good => PetOf(good) == null && good.Package.First?.Item != null).Select(static good => good.Package.First!.Item!.Id)];

    /// <summary>Pets to stand beside him.</summary>
    public List<RefObject> Pets => [.. goods.Select(PetOf).OfType<RefObject>()];

    public void PutOn(MallGood good)
    {
        goods.RemoveAll(worn => MallRules.SameTryOnSlot(worn.Package, good.Package));
        goods.Add(good);
    }

    /// <returns>Whether it was on.</returns>
    public bool TakeOff(MallPackage package) => goods.RemoveAll(worn => worn.Package == package) > 0;

    public void Clear() => goods.Clear();

    /// <summary>What shows over the equipment: the worn avatars, but for those that something tried on replaces.</summary>
    public static List<uint> Shown(IEnumerable<uint> avatars, IReadOnlyCollection<uint> tried, Func<uint, RefObject?> item) =>
        [.. avatars.Where(avatar => item(avatar) is not { } worn || !tried.Any(id => item(id) is { } other && MallRules.SameKind(worn, other))), .. tried];

    RefObject? PetOf(MallGood good) => MallRules.TryOnPet(good.Package, creature);
}
