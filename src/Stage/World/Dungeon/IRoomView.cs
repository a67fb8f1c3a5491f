using ZyrMobile.Formats;

namespace ZyrMobile.Stage.World;

/// <summary>A dungeon as the environment needs it.</summary>
public interface IRoomView
{
    /// <summary>Shows what can be seen from a place, and lights it.</summary>
    /// <param name="focus">Null when nobody is there to look.</param>
    /// <returns>The room at that place.</returns>
    DofBlock? UpdateView(Vector3? focus);
}
