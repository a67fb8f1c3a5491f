using System.Numerics;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Engine.Interface;

/// <summary>Neighbours in drawing order that one call draws: a few textures and masks, chosen by each corner.</summary>
sealed class DrawnBatch
{
    public const int MostTextures = 7, MostCuts = 32;

    public readonly Texture?[] Textures = new Texture?[MostTextures];
    public int FirstQuad, Quads, FirstEntry, EntryCount;

    /// <summary>A canvas that is drawn whole at this point, instead of quads.</summary>
    public Canvas? Below;

    readonly (ClipMask? Clip, CircleMask? Circle)[] cuts = new (ClipMask?, CircleMask?)[MostCuts];
    readonly Vector4[] cutValues = new Vector4[MostCuts * 2];
    readonly float[] shapes = new float[MostCuts];
    int textureCount, cutCount;

    public int TextureCount => textureCount;

    /// <summary>Whether any of the quads is cut by a mask.</summary>
    public bool HasCuts => cutCount > 1 || cutCount == 1 && cuts[0] != default;

    /// <summary>Whether any of these masks is a picture.</summary>
    public bool HasShapes { get; private set; }

    /// <summary>The number that stands for a texture in this batch; −1 when there is none left.</summary>
    public int SlotOf(Texture? texture)
    {
        if (texture == null)
            return 0;
        for (var i = 0; i < textureCount; i++)
            if (Textures[i] == texture)
                return i + 1;
        if (textureCount == MostTextures)
            return -1;
        Textures[textureCount++] = texture;
        return textureCount;
    }

    public int CutOf(in Context context)
    {
        var wanted = (context.Clip, context.Circle);
        for (var i = 0; i < cutCount; i++)
            if (cuts[i] == wanted)
                return i;
        if (cutCount == MostCuts)
            return -1;
        cuts[cutCount] = wanted;
        HasShapes |= context.Circle?.Shape != null;
        return cutCount++;
    }

    /// <summary>Whether a graphic can be drawn together with the others; room for it is then kept.</summary>
    public bool Takes(Texture? texture, in Context context) => SlotOf(texture) >= 0 && SlotOf(context.Circle?.Shape) >= 0 && CutOf(context) >= 0;

    /// <summary>For each mask number the visible rectangle, then an ellipse as middle and 1 / half axes; 0 for none.</summary>
    public ReadOnlySpan<Vector4> CutValues()
    {
        for (var i = 0; i < cutCount; i++)
        {
            var (clip, circle) = cuts[i];
            var visible = clip?.Visible ?? new Area(0, 0, 1 << 20, 1 << 20);
            cutValues[i * 2] = new(visible.Left, visible.Bottom, visible.Right, visible.Top);
            var ellipse = circle?.Ellipse ?? default;
            cutValues[i * 2 + 1] = circle == null ? default : new(ellipse.X, ellipse.Y, 1 / ellipse.Z, 1 / ellipse.W);
        }
        return cutValues.AsSpan(0, cutCount * 2);
    }

    /// <summary>For each mask number the texture that it is; 0 for none.</summary>
    public ReadOnlySpan<float> ShapeValues()
    {
        for (var i = 0; i < cutCount; i++)
            shapes[i] = Math.Max(SlotOf(cuts[i].Circle?.Shape), 0);
        return shapes.AsSpan(0, cutCount);
    }

    public void Clear()
    {
        HasShapes = false;
        Array.Clear(Textures);
        Array.Clear(cuts, 0, cutCount);
        (textureCount, cutCount, FirstQuad, Quads, FirstEntry, EntryCount, Below) = (0, 0, 0, 0, 0, 0, null);
    }
}
