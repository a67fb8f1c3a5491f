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

    /// <summary>A pet is on its way to this drop.</summary>
    public bool ItemClaimed(uint itemUid) => false;
}
