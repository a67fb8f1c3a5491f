using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>The arrows of an archer: in his bag, and beside his bow.</summary>
static class Arrows
{
    /// <summary>False for an archer whose arrows are spent.</summary>
    public static bool Has(PracticeCharacter who) => Fights.BlowOf(who).Skill != Names.Skills.Loose || who.Belongings.Places.Values.Any(goods => Suits(who, goods));

    /// <summary>Those in his bag come beside his bow by themselves.</summary>
    public static void Lay(Village village, PracticeCharacter who)
    {
        if (AreLaid(who))
            return;
        var place = who.Belongings.Places.FirstOrDefault(each => Suits(who, each.Value)).Key;
        if (place != 0 && who.Belongings.Move(place, InventoryProtocol.AmmoSlot, 0, out var freed))
            village.ClientOf(who)?.Send(InventoryProtocol.MoveResponse, BagAnswers.Moved(place, InventoryProtocol.AmmoSlot, 0, freed));
    }

    /// <summary>One flies, if he shoots any.</summary>
    public static void Use(Village village, PracticeCharacter who)
    {
        if (!AreLaid(who))
            return;
        var left = who.Belongings.UseOne(InventoryProtocol.AmmoSlot);
        village.ClientOf(who)?.Send(InventoryProtocol.AmmoCount, (byte)left, (byte)(left >> 8));
    }

    static bool AreLaid(PracticeCharacter who) =>
        who.Belongings.Places.TryGetValue(InventoryProtocol.AmmoSlot, out var laid) && Suits(who, laid);

    /// <summary>Bows take arrows, and crossbows bolts.</summary>
    static bool Suits(PracticeCharacter who, Goods goods) =>
        who.Belongings.Places.TryGetValue(PracticeServers.SlotWeapon, out var weapon) && WeaponSetRules.IsAmmo(goods.Type) && WeaponSetRules.AmmoFor(weapon.Type) == goods.Type.T4;
}
