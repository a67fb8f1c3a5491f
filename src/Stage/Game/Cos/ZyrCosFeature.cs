using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's pets and vehicles.</summary>
public sealed class ZyrCosFeature : WorldFeature
{
    /// <summary>Whether a pet may attack somebody.</summary>
    public Func<ZyrEntity?, PkVerdict>? PetAttackTest { get; set; }

    /// <summary>Uses an item of the bag on the summoned pet; false when it isn't for pets.</summary>
    public bool UseItemOnSelected(byte slot, TypeId type) => false;

    /// <summary>The player puts something on from his bag.</summary>
    /// <param name="gender">The player's.</param>
    public void OnEquipmentDrop(ZyrItem item, int gender) { }

    /// <summary>A pet is on its way to this drop.</summary>
    public bool ItemClaimed(uint itemUid) => false;

    /// <summary>The selected pet's id and fourth type level; null without one.</summary>
    public (uint UniqueId, byte Kind)? Selected => null;

    public bool IsMine(uint uid) => false;

    /// <summary>A pet or vehicle of the player.</summary>
    public CosInfo? Find(uint uid) => null;
    public bool Riding => false;

    /// <summary>The cart that carries his trade goods.</summary>
    public CosInfo? Transport => null;

    /// <summary>Mounts or dismounts; false when there is nothing to ride.</summary>
    public bool RideButton() => false;
    public void KeyCommand(CosCommand command) { }
    public void KeyNextCos() { }

    /// <summary>The player selected somebody, who may be his pet.</summary>
    public void SelectByTarget(uint uid) { }

    /// <summary>Closes the pet's window; false when it wasn't open.</summary>
    public bool EscClose() => false;
}
