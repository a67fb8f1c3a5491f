using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.World;

/// <summary>Draws the plates over all heads, above the picture and below the windows.</summary>
public sealed class ZyrNameplates : Component
{
    static FortressIcons? fortressPictures;

    /// <summary>The player's target, drawn bold.</summary>
    public static uint SelectedUid { get; set; }
    /// <summary>Distances count from here; without it all are near.</summary>
    public static SceneObject? Viewer { get; set; }

    /// <summary>Who is hidden, and which mounts are in use: they show no name.</summary>
    public static Func<uint, bool>? HiddenOwner { get; set; }
    public static Func<uint, bool>? RiddenOwner { get; set; }
    /// <summary>Whose names the option for the own guild shows.</summary>
    public static Func<uint, bool>? SameGuildAsMine { get; set; }

    /// <summary>Gauges over heads, and the layouts of their windows.</summary>
    public static QuickStateSource? QuickState { get; set; }
    public static InterfaceRegistry? QuickStateLayouts { get; set; }

    public static FortressIcons FortressPictures => fortressPictures ??= FortressIcons.Load(ClientFiles.Files);
}
