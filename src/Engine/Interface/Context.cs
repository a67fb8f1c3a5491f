using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>What cuts and fades a graphic from above.</summary>
record struct Context(ClipMask? Clip, CircleMask? Circle, GroupAlpha? Alpha)
{
    public static Context Above(Canvas canvas)
    {
        Context context = default;
        for (var rect = ((UiRect)canvas.Transform).ParentRect; rect != null; rect = rect.ParentRect)
        {
            context.Alpha ??= rect.Alpha;
            // What has its own order, such as a drop-down list, leaves the masks around it.
            if (canvas.OwnSorting)
                continue;
            context.Clip ??= rect.Clip;
            context.Circle ??= rect.Circle;
        }
        return context;
    }

    /// <summary>The part of the screen outside which nothing can be seen.</summary>
    public readonly Area Visible
    {
        get
        {
            var screen = new Area(0, 0, Canvas.ScreenSize.X, Canvas.ScreenSize.Y);
            return Clip == null ? screen : Clip.Visible.Overlap(screen);
        }
    }

    public readonly bool LetsThrough(Vector2 point)
    {
        if (Clip?.Visible.Contains(point) == false || Circle?.Contains(point) == false)
            return false;
        for (var group = Alpha; group != null; group = group.Above)
            if (!group.TakesTouches)
                return false;
        return true;
    }
}
