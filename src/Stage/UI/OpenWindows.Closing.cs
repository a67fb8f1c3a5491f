namespace ZyrMobile.Stage.UI;

// Whether the player closes a window, or it goes while he may still mean a click for it.
public static partial class OpenWindows
{
    /// <summary>Seconds within which the server agrees to what the player closes.</summary>
    const double AgreeSeconds = 1;

    static double expectedAt = double.NegativeInfinity;

    internal static bool ClosesByItself
    {
        get
        {
            if (Clock.UnscaledTime - expectedAt < AgreeSeconds)
                return false;
            if (PacketRouter.IsDelivering)
                return true;
            foreach (ref readonly var done in Input.Events)
                if (done.Kind is InputKind.PointerDown or InputKind.PointerUp or InputKind.Key)
                    return false;
            return true;
        }
    }

    /// <summary>The player closes something. The server may have to agree first, and what stands beside it may go, too.</summary>
    public static void ExpectClosing() => expectedAt = Clock.UnscaledTime;
}
