using ZyrMobile.Formats;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Game.Lobby;
using ZyrMobile.Stage.UI;
using static ZyrMobile.Data.NameplateRules;

namespace ZyrMobile.Stage.World;

/// <summary>The texts and pictures of one plate on the screen. They stand still below their root, which follows the head.</summary>
sealed partial class NameplateView
{
    // Units.
    internal const float Zoom = ZyrUi.WorldScale;
    const float BoxPadding = 2, Gap = 2, RootBelow = 10;

    /// <summary>No plate reaches higher above its head, in units.</summary>
    public const float MostHeight = 200;

    static readonly Vector4 TitleShade = new(0, 0, 0, 0.8f);
    static readonly Vector4 TitleYellow = ZyrUi.Argb(TitleColor);

    readonly UiRect root;
    readonly UiRect box, underline;
    readonly Picture underlinePicture;
    readonly PcText name;
    // Most plates have only a name: the rest is made when first needed.
    PcText? guild, stall, speech, title;
    Picture? leftIcon, rightIcon, guildIcon, topMark;
    QuickStateView? fullGauges, halfGauges;
    Look? shown;
    bool hasSecondLine;

    public NameplateView(UiRect parent)
    {
        root = UiRect.New("Plate", parent);
        (root.AnchorMin, root.AnchorMax, root.Pivot, root.SizeDelta) = (default, default, new(0.5f, 0), default);
        box = Plain("Box", LobbyNameLabel.BoxColor).Rect;
        underlinePicture = Plain("Underline", Vector4.One);
        underline = underlinePicture.Rect;
        name = NewText("Name");
    }

    /// <summary>All that decides how a plate is laid out.</summary>
    /// <param name="Version">The plate's own.</param>
    /// <param name="PetGuild">Pets show their second line.</param>
    /// <param name="MarkLift">How high the mark above stands, in units before zooming.</param>
    /// <param name="Gauges">Gauges stand over the name.</param>
    /// <param name="Scale">The canvas's: letters take whole pixels, so widths depend on it.</param>
    public readonly record struct Look(int Version, bool Name, bool Icons, bool Guild, bool PetGuild, bool Bold, float MarkLift, bool Gauges, float Scale);

    public SceneObject Owner => root.Owner;

    /// <summary>How far from the camera its head is.</summary>
    public float Away { get; set; }

    /// <summary>No wider than if all its letters were as wide as high.</summary>
    public static float MostWidth(ZyrNameplate plate)
    {
        const int icons = 4; // as letters
        var letters = Math.Max(Length(plate.Name) + Length(plate.Title), Length(plate.Guild));
        return (Math.Max(letters, Math.Max(Length(plate.Stall), Length(plate.Speech))) + 2 * icons) * LineHeight;

        static int Length(string? text) => text?.Length ?? 0;
    }

    /// <summary>Lays the plate out anew the next time.</summary>
    public void Forget() => shown = null;

    /// <param name="at">The plate's place on the canvas.</param>
    public void Show(ZyrNameplate plate, in Look look, Vector2 at)
    {
        if (shown != look)
        {
            shown = look;
            LayOut(plate, look);
        }
        // On whole pixels, whatever the scale: then all that the plate is made of only moves along.
        root.AnchoredPosition = Canvas.Round((at - new Vector2(0, RootBelow)) * look.Scale) / look.Scale;
    }

    /// <summary>Shows the gauges over the name, or none; for after <see cref="Show"/>.</summary>
    /// <param name="build">Makes a window of gauges at its first use; null when there is none.</param>
    public void ShowGauges(in QuickStateBar bar, Func<UiRect, QuickStateWindow, QuickStateView?> build)
    {
        var window = bar.Drawn ? bar.Window : QuickStateWindow.None;
        if (window != QuickStateWindow.Full)
            fullGauges?.Show(false);
        if (window != QuickStateWindow.Half)
            halfGauges?.Show(false);
        var gauges = window switch
        {
            QuickStateWindow.Full => fullGauges ??= build(root, window),
            QuickStateWindow.Half => halfGauges ??= build(root, window),
            _ => null,
        };
        if (gauges == null)
            return;
        gauges.Show(true);
        gauges.Set(bar.Hp, bar.Mp);
        gauges.Place(LineHeight, hasSecondLine, Zoom);
    }

    /// <returns>The text's width, 0 without one.</returns>
    float Write(ref PcText? line, string called, string? text, Vector4 color, float x, float y)
    {
        if (line == null)
        {
            if (string.IsNullOrEmpty(text))
                return 0;
            line = NewText(called);
            if (called == "Title")
            {
                line.Bold = true;
                line.Owner.Add<Shadow>(static shade => shade.Color = TitleShade);
            }
        }
        return Write(line, text, color, x, y);
    }

    static float Write(PcText line, string? text, Vector4 color, float x, float y)
    {
        line.Owner.ActiveSelf = !string.IsNullOrEmpty(text);
        if (string.IsNullOrEmpty(text))
            return 0;
        (line.Text, line.Color) = (text, color);
        Place(line.Rect, x, y);
        return MathF.Ceiling(line.PreferredWidth);
    }

    void Draw(ref Picture? icon, string called, string? path, float x, float y, float size)
    {
        var texture = string.IsNullOrEmpty(path) ? null : ZyrUiTextures.Get(path);
        if (texture == null)
        {
            if (icon != null)
                icon.Owner.ActiveSelf = false;
            return;
        }
        icon ??= Plain(called, Vector4.One);
        (icon.Texture, icon.Owner.ActiveSelf) = (texture, true);
        icon.Rect.Pivot = default;
        icon.Rect.SizeDelta = new(size);
        Place(icon.Rect, x, y);
    }

    Picture Plain(string called, Vector4 color)
    {
        var rect = Piece(called);
        return rect.Owner.Add<Picture>(picture => (picture.Color, picture.TakesTouches) = (color, false));
    }

    PcText NewText(string called)
    {
        var rect = Piece(called);
        rect.SizeDelta = new(0, LineHeight);
        return rect.Owner.Add<PcText>(static text =>
        {
            (text.Font, text.Size, text.Alignment) = (ZyrUi.Font, ZyrUi.FontSize(UiText.FontPixels(NameplateRules.Font), Zoom), Alignment.MiddleCenter);
            (text.Wrap, text.CutsHeight, text.RichText, text.TakesTouches) = (false, false, false, false);
        });
    }

    UiRect Piece(string called)
    {
        var rect = UiRect.New(called, root);
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0.5f, 0);
        return rect;
    }

    static void Place(UiRect rect, float x, float y) => rect.AnchoredPosition = Canvas.Round(new(x, y));
}
