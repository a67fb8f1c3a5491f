namespace ZyrMobile.Net;

/// <summary>How the number over somebody who was hit looks.</summary>
public static partial class HitNumber
{
    public const byte Plain = 0, Critical = 1, Blocking = 2, Resist = 3;

    /// <summary>How large a digit is and how far it is to the next, in pixels of a screen 1600 wide.</summary>
    public static readonly (float Width, float Height, float Advance) PlainDigit = (24, 40, 22), CriticalDigit = (36, 60, 33);

    /// <summary>Fights of others show their numbers only this near, in units.</summary>
    public const float SeenFrom = 200;

    /// <summary>So many show at once; the last of them are kept for the player's own hits.</summary>
    public const int Most = 96, KeptForOwn = 24;

    /// <summary>Units above the feet of whoever was hit.</summary>
    public const float Height = 20;

    const byte MayResist = 0x10;

    public static byte Mode(in Hit hit) =>
        (hit.DamageFlags & MayResist) != 0 && hit.Extra == 0 ? Resist
        : hit.IsBlocked ? Blocking
        : hit.Kind is Hit.Plain or Hit.Thrown && hit.IsCritical ? Critical
        : Plain;

    /// <summary>What stands there in place of digits when the game has no pictures of its words.</summary>
    public static string? Word(byte mode) => mode switch
    {
        Blocking => "Block",
        Resist => "Resist",
        _ => null,
    };

    /// <summary>How large it is drawn; those without digits are words.</summary>
    public static float Size(byte mode) => mode is Blocking or Resist ? 2 : 1;

    public static bool HasDigits(in Hit hit) => hit.Damage != 0 && Mode(hit) is Plain or Critical;

    public static bool IsShown(in Hit hit) => hit.Damage != 0 || Mode(hit) != Plain;
}
