using System.Numerics;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// Draws a mesh that its shader lays along some points, which may be others in every frame. Equal meshes still go out
/// together. The shader finds the points in `zBones`, from the number on that is behind the object's own values.
/// </summary>
public sealed class PointsRenderer : Renderer
{
    const int TexelsOfBone = 3;

    Vector4[] points = [];
    int used;

    /// <summary>Room for new points in place of the old ones. Set the bounds, too.</summary>
    public Span<Vector4> Replace(int count)
    {
        used = (count + TexelsOfBone - 1) / TexelsOfBone * TexelsOfBone;
        if (points.Length < used)
            points = new Vector4[used];
        return points.AsSpan(0, count);
    }

    internal override int BoneCount => used / TexelsOfBone;
    internal override void Pose(Span<Vector4> texels) => points.AsSpan(0, used).CopyTo(texels);
}
