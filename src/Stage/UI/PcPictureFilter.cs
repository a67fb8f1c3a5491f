namespace ZyrMobile.Stage.UI;

/// <summary>Keeps the interface's pictures crisp at whatever size its canvas is drawn.</summary>
public sealed class PcPictureFilter : Component
{
    Canvas? canvas;
    float lastScale = -1;

    protected override void Made() => canvas = Owner.Get<Canvas>();

    protected override void Update()
    {
        if (canvas is not { Gone: false } || Space.Near(canvas.Scale, lastScale))
            return;
        lastScale = canvas.Scale;
        ZyrUiTextures.UseMagnification(lastScale * ZyrUi.WorldScale);
    }
}
