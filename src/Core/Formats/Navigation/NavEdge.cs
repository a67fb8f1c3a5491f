namespace ZyrMobile.Formats;

/// <summary>A side shared by two cells of the ground, or a wall.</summary>
/// <param name="Flag">Either of the two low bits makes a wall.</param>
/// <param name="Cell0">-1 for none, like <paramref name="Cell1"/>.</param>
/// <param name="Region0">The region of <paramref name="Cell0"/>; 0, like the other, inside a region.</param>
/// <param name="IsGlobal">It leads from this region (cell 0) into a neighbour (cell 1).</param>
public readonly record struct NavEdge(
    float X0, float Z0, float X1, float Z1, byte Flag, short Cell0, short Cell1, ushort Region0, ushort Region1, bool IsGlobal)
{
    const int Closed = 3;

    public bool Blocked => Cell1 < 0 || Closes;

    /// <summary>Marked as a wall, whatever lies behind it.</summary>
    internal bool Closes => (Flag & Closed) != 0;
}
