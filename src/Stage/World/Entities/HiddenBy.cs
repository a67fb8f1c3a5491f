namespace ZyrMobile.Stage.World;

/// <summary>Why somebody isn't drawn. He shows again when no reason holds any more.</summary>
[Flags]
public enum HiddenBy
{
    None = 0,
    Sight = 1,
    Scene = 2,
    /// <summary>An actor of a scripted scene.</summary>
    Actor = 4,
    Scale = 8,
    Wall = 16,
}
