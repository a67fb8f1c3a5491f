namespace ZyrMobile.Net;

/// <summary>How the number over somebody who was hit looks.</summary>
public static partial class HitNumber
{
    public const byte Plain = 0, Critical = 1, Blocking = 2, Resist = 3;

    /// <summary>Fights of others show their numbers only this near, in units.</summary>
    public const float SeenFrom = 200;

    const byte MayResist = 0x10;

    public static byte Mode(in Hit hit) =>
        (hit.DamageFlags & MayResist) != 0 && hit.Extra == 0 ? Resist
        : hit.IsBlocked ? Blocking
        : hit.Kind is Hit.Plain or Hit.Thrown && hit.IsCritical ? Critical
        : Plain;

    /// <summary>How large it is drawn; those without digits are words.</summary>
    public static float Size(byte mode) => mode is Blocking or Resist ? 2 : 1;

    public static bool HasDigits(in Hit hit) => hit.Damage != 0 && Mode(hit) is Plain or Critical;

    public static bool IsShown(in Hit hit) => hit.Damage != 0 || Mode(hit) != Plain;
}
