using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>An item on the ground, beside its <see cref="ZyrEntity"/>.</summary>
public sealed class ZyrDropItem : Component
{
    /// <summary>The player holds the key that shows all names near him.</summary>
    public static bool ViewKeyHeld { get; set; }

    public ZyrModel? Model { get; private set; }
    /// <summary>Its monster still falls: nobody can pick it up yet.</summary>
    public bool HiddenByDropper { get; private set; }

    /// <summary>Shows the name of the drop under the pointer.</summary>
    public static void PointerOn(ZyrEntity? entity) { }

    /// <param name="singleSpawn">It has just been dropped: gold falls to the ground.</param>
    /// <returns>False when it has no model.</returns>
    public bool Build(RefObject item, bool singleSpawn) => false;

    /// <param name="always">The name shows without the key, too.</param>
    public void SetName(string text, uint argb, bool always) { }

    /// <summary>Hides it until the monster that dropped it has fallen.</summary>
    public void WaitForDropper(uint dropperUid, Func<uint, ZyrEntity?> find) { }

    /// <summary>Fades out, then destroys its entity.</summary>
    public void Disappear() => Owner.Destroy();
}
