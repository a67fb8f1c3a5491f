using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Panels that a server may have laid out as in older versions. They belong to the running world.</summary>
public static class BrenxOldUi
{
    /// <summary>The berserk bar of the player's own panel.</summary>
    public static bool OldZerkBar { get; private set; }

    /// <summary>Takes over what the server's settings say; what they leave out stays.</summary>
    public static void Apply(ClientSettings? settings)
    {
        if (BrenxWorldSwitches.Row(settings, "CLIENT_ENABLE_OLD_ZERKBAR", out var on))
            OldZerkBar = on;
    }

    public static void Reset() => OldZerkBar = false;
}

/// <summary>The older place of a control, by its number in the layout, in layout units.</summary>
public readonly record struct OldUiPlace(int Id, int X, int Y, int Width, int Height);

public static class BrenxOldUiPlaces
{
    /// <summary>On the player's own panel; without a size, the control keeps its own.</summary>
    public static readonly IReadOnlyList<OldUiPlace> ZerkBar =
    [
        new(15, 53, 41, 0, 0), new(20, 54, 46, 20, 20), new(13, 40, 58, 20, 20),
        new(40, 26, 41, 16, 28), new(41, 12, 35, 16, 28), new(43, -1, 9, 16, 28), new(44, 2, -6, 16, 28),
        new(7, 31, 60, 8, 8), new(8, 17, 54, 8, 8), new(10, 4, 28, 8, 8), new(11, 7, 13, 8, 8),
    ];
}
