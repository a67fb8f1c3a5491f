using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Things that the camera passes instead of stopping before them. It sees through those that hide the player.</summary>
public static class SeenThrough
{
    /// <summary>There the camera finds them. Neither its way nor taps end at them, only the sun's light does.</summary>
    public const int Layer = 2;

    /// <summary>Lets the camera find a thing by the box around it.</summary>
    /// <param name="largest">A thing that is longer, wider or higher is none.</param>
    public static void AddBox(ZyrModel model, float largest = float.MaxValue)
    {
        var toLocal = Space.Inverse(model.Transform.World);
        var renderers = new List<Renderer>();
        model.Owner.CollectBelow(renderers, inactiveToo: true);
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        foreach (var renderer in renderers)
        {
            var box = renderer.LocalBounds.Transform(renderer.Transform.World * toLocal);
            (min, max) = (Vector3.Min(min, box.Min), Vector3.Max(max, box.Max));
        }
        var size = max - min;
        if (Math.Max(size.X, Math.Max(size.Y, size.Z)) is > 0 and var longest && longest <= largest)
            new SceneObject("thing", model.Owner) { Layer = Layer }.Add<BoxCollider>(box => (box.Center, box.Size) = (min + size / 2, size));
    }
}
