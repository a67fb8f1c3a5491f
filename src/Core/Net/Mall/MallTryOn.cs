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

// What can be tried on.
public static partial class MallRules
{
    /// <summary>Clothes over the armour, and pets.</summary>
    /// <param name="creature">A creature by its code name.</param>
    public static bool CanTryOn(MallPackage? package, Func<string, RefObject?>? creature) =>
        package is { IsBundle: false } && (package.First?.Item is { Type: { IsItem: true, T2: 1, T3: 13, T4: not 3 } } || TryOnPet(package, creature) != null);

    /// <summary>The pet that a package's scroll calls.</summary>
    public static RefObject? TryOnPet(MallPackage? package, Func<string, RefObject?>? creature) =>
        package is { IsBundle: false, First.Item: { Type: { IsItem: true, T2: 2, T3: 1 }, Item.Desc1: { Length: > 0 } code } }
        && creature?.Invoke(code) is { Type: { Bionic: true, T1: 1, T2: 2, T3: 3, T4: 3 or 4 } } pet ? pet : null;

    /// <summary>Beside whoever tries it on.</summary>
    public static (float X, float Y, float Z) PetPlace(RefObject? pet) => (pet?.Type.T4 == 3 ? -5.5f : 4.5f, 0, -2.5f);

    /// <summary>One can wear only one of the two.</summary>
    public static bool SameTryOnSlot(MallPackage? a, MallPackage? b) => a?.First?.Item is { } first && b?.First?.Item is { } second && SameKind(first, second);

    /// <summary>The lowest two bits only say how an item is paid and whether it lives.</summary>
    internal static bool SameKind(RefObject a, RefObject b) => a.Type.Value >> 2 == b.Type.Value >> 2;
}

public static partial class MallLooks
{
    /// <summary>The material set of a pet by its texture type.</summary>
    public static int TryOnMaterialSetId(byte textureType) => textureType is 1 or 3 ? textureType : 0;
}
