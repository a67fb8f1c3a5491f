using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>The pictures that the program itself brings for the controls around the world.</summary>
public static class HudSprites
{
    const string Folder = "ZyrMobileHud/";

    static readonly Dictionary<string, Sprite?> sprites = new(StringComparer.Ordinal); // null: missing or broken

    /// <param name="name">Of a picture in their folder, or the path of another resource.</param>
    public static Sprite? Get(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        if (!sprites.TryGetValue(name, out var sprite) || sprite is { Texture.Gone: true })
            sprites[name] = sprite = Load(name);
        return sprite;
    }

    static DecodedUiPicture? Decode(string name)
    {
        var path = name.Contains('/') ? name : Folder + name + ".png";
        if (Resources.Find(path) == null)
        {
            Log.Warning($"[ZyrMobile] HUD picture missing: {name}");
            return null;
        }
        try
        {
            if (Resources.Read(path) is not { } file)
                return null;
            if (!Ddj.IsDdj(file))
                file = Ddj.Wrap(file);
            return ZyrUiTextures.DecodeWhole(file, file.Length) with { Clear = ClearEdges.None }; // these are never cut
        }
        catch (Exception failure) when (failure is FormatException or ArgumentException or OverflowException)
        {
            Log.Warning($"[ZyrMobile] HUD picture {name}: {failure.Message}");
            return null;
        }
    }

    static Sprite? Load(string name) => ZyrUiTextures.Make("hud:" + name, Decode(name), GpuFilter.Bilinear) is { } texture ? new(texture) : null;
}
