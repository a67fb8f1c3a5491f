using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.UI;

/// <summary>Repeats the picture of its rectangle, so that its pixels keep their size whatever the rectangle's.</summary>
public sealed class PcTiled : Component
{
    const float LeastScale = 0.01f;

    float scale = 1;

    /// <summary>Units that a pixel of the picture covers.</summary>
    public float Scale
    {
        get => scale;
        set
        {
            scale = Math.Max(value, LeastScale);
            Refresh();
        }
    }

    public void Refresh()
    {
        if (Owner.Get<Picture>() is not { Texture: { } texture } picture)
            return;
        var size = picture.Rect.Size / scale;
        picture.Part = new(0, 0, size.X / texture.Width, size.Y / texture.Height);
    }

    protected override void Enabled()
    {
        ((UiRect)Transform).Resized += Refresh;
        Refresh();
    }

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        scale = ((PcTiled)source).scale;
    }

    protected override void Disabled() => ((UiRect)Transform).Resized -= Refresh;
}

/// <summary>
/// Repeats a picture along its rectangle: from the left or from the top, as thick as the rectangle and in its own
/// proportions. It is one quad, however often the picture shows.
/// </summary>
public sealed class PcRepeat : Component
{
    // Shorter pieces than half a unit are no picture any more.
    const float ShortestTile = 0.5f;

    Picture? picture;
    Texture? texture;
    bool horizontal;

    public Texture? Texture { get => texture; set => Set(value, horizontal); }

    /// <summary>Whether it repeats across, not downwards.</summary>
    public bool Horizontal { get => horizontal; set => Set(texture, value); }

    public void Set(Texture? texture, bool horizontal)
    {
        (this.texture, this.horizontal) = (texture, horizontal);
        Refresh();
    }

    public void Refresh()
    {
        picture ??= Owner.Get<Picture>() ?? Owner.Add<Picture>(static made => made.TakesTouches = false);
        var size = picture.Rect.Size;
        picture.Texture = texture;
        picture.IsEnabled = texture != null && size is { X: > 0, Y: > 0 };
        if (!picture.IsEnabled)
            return;
        var tile = horizontal ? size.Y / texture!.Height * texture.Width : size.X / texture!.Width * texture.Height;
        picture.IsEnabled = tile >= ShortestTile;
        picture.Part = horizontal ? new(0, 0, size.X / tile, 1) : new(0, 1 - size.Y / tile, 1, size.Y / tile);
    }

    protected override void Enabled()
    {
        ((UiRect)Transform).Resized += Refresh;
        Refresh();
    }

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        (texture, horizontal) = (((PcRepeat)source).texture, ((PcRepeat)source).horizontal);
    }

    protected override void Disabled() => ((UiRect)Transform).Resized -= Refresh;
}
