namespace ZyrMobile.Stage.Game;

/// <summary>Effects that last on somebody while something holds: a buff, a state, a worn thing.</summary>
public sealed class ZyrSystemDeco
{
    /// <param name="endList">Shows its end, too.</param>
    public void End(bool endList) { }

    /// <summary>Removes it at once.</summary>
    public void Drop() { }

    /// <summary>Shows its lasting effects again on another model.</summary>
    public void Replay() { }
}
