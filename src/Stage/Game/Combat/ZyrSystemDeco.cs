using ZyrMobile.Data;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Effects that last on somebody while something holds: a buff, a state, a worn thing.</summary>
public sealed class ZyrSystemDeco
{
    /// <summary>Shows what an item does in some state on its owner, once; false when it shows nothing.</summary>
    public static bool PlayItem(GameData data, ZyrEntity owner, RefObject item, int state) => false;

    /// <param name="endList">Shows its end, too.</param>
    public void End(bool endList) { }

    /// <summary>Removes it at once.</summary>
    public void Drop() { }

    /// <summary>Shows its lasting effects again on another model.</summary>
    public void Replay() { }
}
