using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Rendering;

/// <summary>A character, whose effects are drawn while it is.</summary>
public interface IEffectOwner
{
    SceneObject Owner { get; }
    /// <summary>The player's own: its effects are always drawn.</summary>
    bool IsMe { get; }
    /// <summary>Something keeps it hidden, and all effects with it.</summary>
    bool HidesEffects { get; }
    /// <summary>The box in the world round its body and all that it wears, once it has one.</summary>
    Bounds? Box { get; }
    /// <summary>It is in view, and nothing keeps it hidden.</summary>
    bool IsShownTo(Camera camera);
}
