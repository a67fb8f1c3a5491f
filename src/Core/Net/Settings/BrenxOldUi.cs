using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Panels that a server may have laid out as in older versions. They belong to the running world.</summary>
public static class BrenxOldUi
{
    /// <summary>The exchange window, without portraits and log.</summary>
    public static bool OldExchangeWindow { get; private set; }

    /// <summary>The berserk bar of the player's own panel.</summary>
    public static bool OldZerkBar { get; private set; }

    /// <summary>Takes over what the server's settings say; what they leave out stays.</summary>
    public static void Apply(ClientSettings? settings)
    {
        if (BrenxWorldSwitches.Row(settings, "CLIENT_ENABLE_OLD_ZERKBAR", out var on))
            OldZerkBar = on;
        if (BrenxWorldSwitches.Row(settings, "CLIENT_OLD_EXCHANGE_WINDOW", out on))
            OldExchangeWindow = on;
    }

    public static void Reset() => (OldZerkBar, OldExchangeWindow) = (false, false);
}

/// <summary>The older place of a control, by its number in the layout, in layout units.</summary>
public readonly record struct OldUiPlace(int Id, int X, int Y, int Width, int Height);

public static class BrenxOldUiPlaces
{
    /// <summary>Puts a control out of sight.</summary>
    public const int RemovedX = 9999;
    public const int ExchangeWidth = 254, ExchangeHeight = 361;

    public static readonly IReadOnlyList<OldUiPlace> Exchange =
    [
        new(304, RemovedX, 342, 337, 87), new(303, RemovedX, 342, 337, 87), new(302, RemovedX, 339, 345, 95), new(301, RemovedX, 426, 310, 32),
        new(300, RemovedX, 315, 310, 29), new(12, 130, 328, 76, 24), new(11, 50, 328, 76, 24), new(152, RemovedX, 61, 8, 116), new(252, RemovedX, 205, 8, 116),
        new(156, RemovedX, 70, 100, 104), new(155, RemovedX, 70, 128, 128), new(150, RemovedX, 70, 100, 104), new(151, RemovedX, 70, 100, 104),
        new(250, RemovedX, 214, 100, 104), new(251, RemovedX, 214, 100, 104), new(14, 9, 38, 236, 141), new(13, 9, 182, 236, 141), new(20, 25, 143, 204, 20),
        new(21, 25, 287, 204, 20), new(28, 40, 179, 174, 3),
    ];

    /// <summary>On the player's own panel; without a size, the control keeps its own.</summary>
    public static readonly IReadOnlyList<OldUiPlace> ZerkBar =
    [
        new(15, 53, 41, 0, 0), new(20, 54, 46, 20, 20), new(13, 40, 58, 20, 20),
        new(40, 26, 41, 16, 28), new(41, 12, 35, 16, 28), new(43, -1, 9, 16, 28), new(44, 2, -6, 16, 28),
        new(7, 31, 60, 8, 8), new(8, 17, 54, 8, 8), new(10, 4, 28, 8, 8), new(11, 7, 13, 8, 8),
    ];
}
