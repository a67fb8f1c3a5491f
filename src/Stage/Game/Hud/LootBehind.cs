using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lines that lie over the world leave a click to what shows through them and can be picked up.</summary>
sealed class LootBehind : Component, IHitFilter
{
    public HudKit Kit { get; set; } = null!;

    // A finger may miss the words.
    public bool IsHit(Vector2 screenPoint) => !ZyrHardwareCursor.On || Kit.LootAt?.Invoke(screenPoint) != true;
}
