namespace ZyrMobile.Net;

/// <summary>Where the delay of an item is kept.</summary>
public enum ReuseStore : byte { None, Group, CoolTime, RefItem }

/// <param name="Value">A group, a cool-time key or the id of an item's row.</param>
public readonly record struct ReuseKey(ReuseStore Store, uint Value)
{
    public static readonly ReuseKey None;

    public bool IsNone => Store == ReuseStore.None;

    public override string ToString() => $"{Store} {Value}";
}
