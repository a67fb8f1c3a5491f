using System.Numerics;

namespace ZyrMobile.Engine.Drawing;

/// <summary>How a camera looks at one moment.</summary>
/// <param name="View">From the world to the camera's own space.</param>
public readonly record struct Viewport(Matrix4x4 View, Vector3 Eye, Matrix4x4 Projection)
{
    /// <summary>Where a point appears: 0 to 1 from the left and the bottom, and its distance in front of the camera.</summary>
    public Vector3 Of(Vector3 point)
    {
        var own = Vector3.TransformNormal(point - Eye, View);
        var clip = Vector4.Transform(new Vector4(own, 1), Projection);
        var w = clip.W == 0 ? 1 : clip.W;
        return new(clip.X / w / 2 + 0.5f, clip.Y / w / 2 + 0.5f, -own.Z);
    }
}
