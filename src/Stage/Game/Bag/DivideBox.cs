using ZyrMobile.Data;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Asks how many of a stack to take.</summary>
public sealed class DivideBox
{
    public DivideBox(WindowContext context)
    {
    }

    public bool IsOpen { get; private set; }

    /// <returns>False for what can't be divided.</returns>
    public bool Open(ZyrItem item, string? name, Action<int> ok) => false;
    public void Close() => IsOpen = false;
}
