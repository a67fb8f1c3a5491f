using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Stage.UI;

/// <summary>Joins pictures that meet where one of them has a transparent edge.</summary>
public sealed class PcDrawnRows : Component
{
    /// <summary>A control as its layout places it, in desktop pixels from the top left.</summary>
    /// <param name="W">0 for the picture's own.</param>
    /// <param name="WindowX">The place in a space that all controls of a list share.</param>
    public readonly record struct Placed(UiRect Rt, int X, int Y, int W, int H, string? Picture, int WindowX, int WindowY)
    {
        public Placed(UiRect rt, int x, int y, int w, int h, string? picture) : this(rt, x, y, w, h, picture, x, y) { }
    }

    public static void Fit(IReadOnlyList<Placed>? siblings, float scale) { }
    public static void FitSections(UiRect parent, string file, IReadOnlyList<Placed> placed, float scale) { }
}
