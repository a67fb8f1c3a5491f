using System.Numerics;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine.Drawing;

/// <summary>Draws meshes that no object of the scene shows. They appear in this frame only, for every camera that sees their layer.</summary>
public static class Draw
{
    /// <summary>The most copies in one call.</summary>
    public const int MostCopies = 1023;

    static readonly PropertyBlock Source = new();
    static GpuVertexArray? corners;

    static Draw() => Gpu.Stopping += static () =>
    {
        corners?.Dispose();
        corners = null;
    };

    /// <param name="bounds">The box in the world by which it is looked for; the mesh's own without one.</param>
    public static void Once(Mesh mesh, int part, Material material, in Matrix4x4 place, PropertyBlock? properties = null, int layer = 0, Bounds? bounds = null)
    {
        if (mesh.Lives() && material.Lives())
            RenderList.AddOnce(mesh, part, material, place, properties, layer, bounds ?? mesh.Bounds.Transform(place));
    }

    /// <summary>
    /// Many copies at once. A property that the shader keeps for each object takes one value for each copy from an
    /// array in the block.
    /// </summary>
    public static void Copies(Mesh mesh, int part, Material material, ReadOnlySpan<Matrix4x4> places, PropertyBlock? properties = null, int layer = 0, Bounds? bounds = null)
    {
        if (places.Length > MostCopies)
            throw new ArgumentException($"{places.Length} copies are more than {MostCopies}", nameof(places));
        if (places.IsEmpty || !mesh.Lives() || !material.Lives())
            return;
        var box = bounds ?? BoundsOf(mesh, places);
        var variant = material.Variant(material.Shader.ScenePass, false);
        var texels = RenderList.AddCopies(mesh, part, material, properties, layer, box, places.Length, variant.Texels, places[0].GetDeterminant() < 0);
        DrawList.SetCommon(variant, material);
        for (var i = 0; i < places.Length; i++)
        {
            var own = texels.Slice(i * variant.Texels, variant.Texels);
            RenderList.WritePlace(places[i], own);
            DrawList.WriteValues(variant, properties, own, i);
        }
    }

    /// <summary>Draws scene objects now into the bound target, posed as they are, all parts with one pass of another material.</summary>
    public static void Now(List<Renderer> renderers, Material material, int pass) => DrawList.DrawNow(renderers, material, pass);

    /// <summary>Covers a whole target with a material that finds the source as `_MainTex`.</summary>
    /// <param name="into">Null is the window, all of it.</param>
    /// <param name="area">The pixels to cover, from the bottom left.</param>
    public static void Fill(RenderTarget? into, Material material, int pass, Texture? source, (int X, int Y, int Width, int Height)? area = null)
    {
        if (into != null)
            into.Begin(area: area);
        else
            GpuTarget.BindWindow();
        Source.Set("_MainTex", source);
        GpuState.Apply(material.State with { Cull = 0, DepthTest = 8, DepthWrite = false });
        material.Variant(pass, false).Use(material.Values, Source);
        (corners ??= new()).DrawPlain(3);
    }

    static Bounds BoundsOf(Mesh mesh, ReadOnlySpan<Matrix4x4> places)
    {
        var box = mesh.Bounds.Transform(places[0]);
        foreach (ref readonly var place in places[1..])
            box = box.With(mesh.Bounds.Transform(place));
        return box;
    }
}
