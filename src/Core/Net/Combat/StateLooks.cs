namespace ZyrMobile.Net;

/// <summary>What abnormal states do to a body, by the server's bits. Colours are 0xRRGGBB.</summary>
public static class StateLooks
{
    public const uint Freeze = 1, Frostbite = 2, Shock = 4, Burn = 8, Poison = 16, Zombie = 32, Slow = 256, Dark = 8192, Stun = 16384;

    /// <summary>How long a colour takes to come or go.</summary>
    public const int TintMs = 1000;

    const byte Coloured = 2;

    /// <summary>How fast time passes for a body; the strongest state counts.</summary>
    public static float TimeScale(uint states) => (states & Frostbite) != 0 ? 0.5f : (states & Slow) != 0 ? 0.75f : 1;

    /// <summary>The same for one state that comes or goes; false for one that leaves the time alone.</summary>
    public static bool TimeScale(uint bit, bool on, out float scale)
    {
        scale = on ? TimeScale(bit) : 1;
        return bit is Frostbite or Slow;
    }

    /// <summary>The two colours between which a state tints a body; false for one without.</summary>
    public static bool Tint(uint bit, out uint from, out uint to)
    {
        (from, to) = bit switch
        {
            Frostbite => (0x788CFFu, 0x5062FFu),
            Shock or Dark or Stun => (0xFFFF40u, 0xA0FF00u),
            Burn => (0xFF5050u, 0xFF9020u),
            Poison => (0x1C3210u, 0x405B2Du),
            Zombie => (0x6850FFu, 0x50309Au),
            _ => (0u, 0u),
        };
        return to != 0;
    }

    /// <param name="actionMark">2 while a skill colours the body.</param>
    public static bool StartsTint(uint bit, bool berserk, byte actionMark, out uint from, out uint to) =>
        Tint(bit, out from, out to) && actionMark != Coloured && !berserk;

    public static bool EndsTint(uint bit, bool berserk, byte actionMark) =>
        !berserk && Tint(bit, out _, out _) && (bit == Dark || actionMark != Coloured);

    /// <summary>The key of a state's effects; null for an unknown one.</summary>
    public static string? DecoSet(uint bit) => AbnormalStates.Code(bit) is { } code ? "PARAM_" + code : null;
}
