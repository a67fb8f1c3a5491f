using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>A name in a dark box, anywhere on the screen.</summary>
public sealed class LobbyNameLabel
{
    public const int FontIndex = 0;

    /// <summary>How far above the feet it stands for a body of the usual size, in world units.</summary>
    public const float AboveWoman = 19, AboveMan = 20;
    public static readonly Vector4 BoxColor = new(0, 0, 0, 64 / 255f);

    readonly UiRect box;
    readonly PcText text;
    float scale = -1;
    Vector2 size;

    public LobbyNameLabel(UiRect parent, string? name)
    {
        box = ZyrUi.Rect(parent, "Name");
        box.Hang(new(0, 1), default, default);
        box.Owner.Add<Picture>(static back => (back.Color, back.TakesTouches) = (BoxColor, false));
        text = ZyrUi.Label(box, name ?? "", UiText.FontPixels(FontIndex), Alignment.MiddleCenter, Vector4.One);
        (text.Wrap, text.CutsHeight, text.RichText) = (false, false, false);
        text.Rect.Fill();
        box.Owner.ActiveSelf = false;
    }

    /// <param name="x">This and the next are the middle, in units from the parent's top left.</param>
    public void Show(float x, float y, byte alpha, float scale)
    {
        if (!box.Owner.Lives())
            return;
        if (!Space.Near(scale, this.scale))
        {
            this.scale = scale;
            text.Size = ZyrUi.FontSize(UiText.FontPixels(FontIndex), scale);
            size = new(MathF.Ceiling(text.PreferredWidth), MathF.Ceiling(text.PreferredHeight));
            box.Size = size + new Vector2(2 * scale);
        }
        LobbyLayout.At(box, MathF.Floor(x - size.X / 2) - scale, MathF.Floor(y - size.Y / 2) - scale);
        text.Color = text.Color with { W = alpha / 255f };
        box.Owner.ActiveSelf = true;
    }

    public void Hide()
    {
        if (box.Owner.Lives())
            box.Owner.ActiveSelf = false;
    }

    public void Destroy() => box.Owner.Destroy();
}
