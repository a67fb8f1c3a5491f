using ZyrMobile.Engine;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Who is drawn: hidden characters and pets, and those whom the options hide.</summary>
public sealed class ZyrCharacterSightFeature : WorldFeature
{
    /// <summary>The option to hide others.</summary>
    public static bool HideObjectOn { get; private set; }
    /// <summary>Hide a side in a fortress war.</summary>
    public static bool HideFriends { get; set; }
    public static bool HideEnemies { get; set; }

    public static void SetHideObject(bool on) => HideObjectOn = on;
    public static void ToggleHideObject() => SetHideObject(!HideObjectOn);

    /// <summary>For taps, shadows, decals and lists.</summary>
    public static bool Shown(ZyrEntity? entity) => entity.Lives();

    /// <summary>For effects.</summary>
    public static bool NotDrawn(ZyrEntity? entity) => false;

    /// <summary>For the minimap.</summary>
    public static bool Present(ZyrEntity? entity) => entity.Lives();

    /// <summary>0 seen, 1 faded, 2 hidden.</summary>
    public static byte SightNow(ZyrEntity? entity) => 0;

    /// <summary>For the plates: whose name is hidden, and which mounts are in use.</summary>
    public bool IsHidden(uint uid) => false;
    public bool IsRidden(uint uid) => false;
}
