namespace ZyrMobile.Stage.Game;

/// <summary>Finds and buys what stalls everywhere offer.</summary>
public sealed class ZyrStallNetworkFeature : WorldFeature
{
    public Func<bool>? ActionRefused { get; set; }

    /// <summary>The player's stall window is open.</summary>
    public Func<bool>? MyStallWindow { get; set; }

    /// <summary>Tells what the network answered to a change of the stall.</summary>
    public static void ShowType10(WorldServices world, ushort code) { }

    public bool WindowOpen => false;

    /// <summary>Closes the uppermost of its windows; false when none was open.</summary>
    public bool EscClose() => false;
}
