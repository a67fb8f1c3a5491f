using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A small pill with a chevron that folds a panel and unfolds it.</summary>
public sealed class FoldPill
{
    /// <summary>HUD units of a lying pill; an upright one is turned.</summary>
    public const float TouchWidth = 40, TouchHeight = 20, PillWidth = 28, PillHeight = 14, ChevronSize = 12;

    // How much smaller the round corners are than they are drawn.
    const float CornerShrink = 2.4f;

    static readonly DrawnSprite chevronPicture = new("fold chevron", ChatPanelRules.FoldChevronTexture,
        static (x, y) => DrawnSprite.White(ChatPanelRules.FoldChevronCoverage(x, y)));

    /// <param name="scale">Canvas units of a HUD unit.</param>
    public FoldPill(UiRect parent, string name, float scale, Action tapped, bool upright = false, Vector4? pill = null, Vector4? chevron = null)
    {
        Root = ZyrUi.Rect(parent, name);
        Root.Owner.Add<Picture>(static touched => touched.Color = default);
        Pill = ZyrUi.Centered(ZyrUi.Rect(Root, "Pill"), 0, 0);
        var body = Pill.Owner.Add<SpritePicture>(picture =>
        {
            (picture.Sprite, picture.Sliced, picture.PixelsPerUnit) = (ChatPanel.Rounded, true, CornerShrink);
            (picture.Color, picture.TakesTouches) = (pill ?? HudKit.Argb(SystemMessageRules.ColorSystem), false);
        });
        Chevron = ZyrUi.Centered(ZyrUi.Rect(Pill, "Chevron"), ChevronSize * scale, ChevronSize * scale);
        Chevron.Owner.Add<SpritePicture>(picture =>
            (picture.Sprite, picture.Color, picture.TakesTouches) = (chevronPicture.Sprite, chevron ?? ChatPanel.TagTextColor, false));
        Button = Root.Owner.Add<Button>(button => button.Target = body);
        Button.Clicked += () => HudKit.Guard(tapped);

        var (touch, size) = (new Vector2(TouchWidth, TouchHeight), new Vector2(PillWidth, PillHeight));
        Resize(upright ? new(touch.Y, touch.X) : touch, upright ? new(size.Y, size.X) : size, scale);
    }

    /// <summary>Half-clear black, for the pills of boards over the world.</summary>
    public static Vector4 DarkColor { get; } = HudKit.Argb(0x89000000);

    /// <summary>Where it takes touches.</summary>
    public UiRect Root { get; }
    public UiRect Pill { get; }
    public UiRect Chevron { get; }
    public Button Button { get; }

    /// <summary>How far the chevron is turned, in whole degrees from 0 to 359.</summary>
    public int Turned { get; private set; }

    /// <summary>Turns the chevron to show which way the panel goes.</summary>
    public void Turn(float degrees)
    {
        Chevron.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees * MathF.PI / 180);
        Turned = ((int)MathF.Round(degrees) % 360 + 360) % 360;
    }

    /// <summary>Both sizes are HUD units.</summary>
    public void Resize(Vector2 touch, Vector2 pill, float scale)
    {
        (Root.SizeDelta, Pill.SizeDelta) = (HudKit.Snap(touch * scale), HudKit.Snap(pill * scale));
        // Half a unit aside where the middle would lie between two pixels.
        var apart = Root.SizeDelta - Pill.SizeDelta;
        Pill.AnchoredPosition = new Vector2((int)apart.X & 1, (int)apart.Y & 1) / 2;
    }

    /// <summary>Whether the player left a panel folded.</summary>
    public static bool Kept(string key) => Preferences.Current.Get(key, 0) == 1;

    /// <summary>Remembers it for the next start. Where that fails, the panel folds all the same.</summary>
    public static void Keep(string key, bool on)
    {
        Preferences.Current.Set(key, on ? 1 : 0);
        Preferences.Current.Save();
    }
}
