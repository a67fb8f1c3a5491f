using ZyrMobile.Engine;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.Game;

/// <summary>One use of a skill as it is shown.</summary>
public sealed class SkillCast
{
    /// <summary>An effect or model that a later step of the cast takes up by its number.</summary>
    public readonly record struct Tagged(byte Id, ZyrEffect? Effect, SceneObject? Model);

    public bool Finished { get; private set; }
    /// <summary>It has motions for getting ready and waiting: <see cref="Release"/> ends those.</summary>
    public bool HasReadyAndWait { get; private set; }

    public void Release() => Finished = true;
}
