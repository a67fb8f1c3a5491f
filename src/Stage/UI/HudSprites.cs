using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>The pictures that the program itself brings for the controls around the world.</summary>
public static class HudSprites
{
    const string Folder = "ZyrMobileHud/";

    static readonly Dictionary<string, Sprite?> sprites = new(StringComparer.Ordinal); // null: missing or broken

    public static Sprite? Get(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        if (!sprites.TryGetValue(name, out var sprite) || sprite is { Texture.Gone: true })
            sprites[name] = sprite = Load(name);
        return sprite;
    }

    static Sprite? Load(string name)
    {
        if (Resources.Find(Folder + name + ".png") == null)
        {
            Log.Warning($"[ZyrMobile] HUD picture missing: {name}");
            return null;
        }
        try
        {
            if (Resources.Read(Folder + name + ".png") is not { } png)
                return null;
            var file = Ddj.Wrap(png);
            Ddj.ReadSize(file, file.Length, out var width, out var height);
            var pixels = new byte[checked(width * height * 4)];
            Ddj.DecodeInto(file, file.Length, pixels, bottomUp: true);
            return new(Texture.From("hud:" + name, width, height, pixels));
        }
        catch (Exception failure) when (failure is FormatException or ArgumentException or OverflowException)
        {
            Log.Warning($"[ZyrMobile] HUD picture {name}: {failure.Message}");
            return null;
        }
    }
}
