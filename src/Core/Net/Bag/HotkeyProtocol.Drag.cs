namespace ZyrMobile.Net;

// What becomes of an icon that the player drags out of its quick place.
public static partial class HotkeyProtocol
{
    /// <summary>What it means to drop a place's icon over another place, or over none (−1).</summary>
    public static BarDrop BarDrag(int from, int over) =>
        from == over || from is < 0 or >= BarKeys || over >= BarKeys ? BarDrop.None : over < 0 ? BarDrop.Clear : BarDrop.Swap;
}

public enum BarDrop { None, Swap, Clear }
