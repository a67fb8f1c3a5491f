namespace ZyrMobile.Data;

/// <summary>Size of the window with gauges over a head.</summary>
public enum QuickStateWindow : byte { None, Full, Half }

/// <summary>Gauges over a head.</summary>
/// <param name="Drawn">The gauges have values.</param>
/// <param name="Hp">0 to 1, as <paramref name="Mp"/>.</param>
public readonly record struct QuickStateBar(QuickStateWindow Window, bool Drawn, float Hp, float Mp)
{
    /// <summary>A window whose gauges are not known yet.</summary>
    public static QuickStateBar Of(QuickStateWindow window) => new(window, false, 0, 0);
}

/// <summary>Tells which gauges somebody has over his head.</summary>
public delegate QuickStateBar QuickStateSource(uint uid, PlateKind kind);
