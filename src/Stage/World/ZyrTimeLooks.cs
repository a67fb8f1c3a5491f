using ZyrMobile.Data;
using ZyrMobile.Stage.Game;

namespace ZyrMobile.Stage.World;

/// <summary>Looks that show only at some hours.</summary>
public static class ZyrTimeLooks
{
    public static bool HasConditions(VisualChangeRow? row) => false;
    public static ZyrSystemDeco? Attach(GameData data, ZyrEntity entity, VisualChangeRow row) => null;

    /// <param name="quiet">Without the effects of its end.</param>
    public static void Detach(GameData data, ZyrEntity entity, VisualChangeRow row, ZyrSystemDeco? deco, bool quiet) { }
}
