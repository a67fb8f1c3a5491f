namespace ZyrMobile.Data;

/// <summary>Which camera view is in use where a region may force one. The player's own choice comes back after it.</summary>
public sealed class RegionCameraRule
{
    public const int Free = 0, Highest = 2;

    const int NotKept = -1;

    /// <summary>The view that the region forces; 0 for none.</summary>
    public int Fixed { get; private set; }

    /// <summary>The player's own view while one is forced; −1 when none was kept.</summary>
    public int Before { get; private set; } = NotKept;

    public static bool Valid(int view) => view is >= Free and <= Highest;
    public static int Clamp(int view) => Math.Clamp(view, Free, Highest);

    /// <summary>A region's rule arrives.</summary>
    /// <returns>The view to use.</returns>
    public int SetRegion(int mode, int viewInUse)
    {
        if (!Valid(mode))
            mode = Free;
        if (mode == Fixed)
            return viewInUse;
        if (Fixed == Free)
            Before = viewInUse;
        Fixed = mode;
        return mode != Free ? mode : Valid(Before) ? Before : viewInUse;
    }

    /// <summary>The player asks for a view.</summary>
    public int Request(int view, out bool accepted)
    {
        accepted = Fixed == Free;
        return accepted ? Clamp(view) : Fixed;
    }

    /// <summary>The options are applied: a forced view stays, and theirs comes after it.</summary>
    public int Commit(int view, int viewInUse)
    {
        if (Fixed == Free)
            return Clamp(view);
        Before = Clamp(view);
        return viewInUse;
    }
}
