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
