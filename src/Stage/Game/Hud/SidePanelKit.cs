using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What the panels at both sides of the screen are made of. Places and sizes are canvas units.</summary>
static class SidePanelKit
{
    public const int TabWidth = 74, TabHeight = 44, TabStep = 46, Pad = 8, BarHeight = 34;

    // Font sizes are desktop pixels, drawn smaller as everything here.
    const float FontShare = 0.8f;

    /// <summary>Width of a panel before it was placed.</summary>
    public const float FirstWidth = 560;

    public static readonly StateColors RowColors = new(new(1, 1, 1, 0), new(1, 1, 1, 0.06f), new(1, 1, 1, 0.12f), new(1, 1, 1, 0), new(1, 1, 1, 0));

    public static int FontSize(HudKit kit, float pixels) => Math.Max(1, (int)MathF.Round(kit.Scale * pixels * FontShare));

    public static float WidthOn(float screenWidth) => Math.Min(screenWidth, Math.Max(ChatPanel.LeastWidth, MathF.Round(screenWidth * ChatPanel.WidthShare)));

    public static UiRect At(UiRect parent, string name, float x, float y, float width, float height) => PcLayoutBuilder.Place(parent, name, x, y, width, height, 1);

    public static Picture Tappable(UiRect rect, Action tapped)
    {
        rect.Owner.Add<ControlTap>().Tapped = tapped;
        return rect.Owner.Add<Picture>(static clear => clear.Color = default);
    }

    /// <param name="shrink">How much smaller the round corners are than they are drawn.</param>
    public static SpritePicture Rounded(UiRect rect, Vector4 color, float shrink) => rect.Owner.Add<SpritePicture>(picture =>
    {
        (picture.Sprite, picture.Sliced, picture.PixelsPerUnit) = (ChatPanel.Rounded, true, shrink);
        (picture.Color, picture.TakesTouches) = (color, false);
    });

    /// <summary>A button above the lines.</summary>
    /// <param name="key">Of its text; null for a word that all languages share.</param>
    public static Button BarButton(UiRect panel, HudKit kit, float x, float width, string? key, string word, Action tapped)
    {
        var rect = At(panel, "Bar button", x, Pad, width, BarHeight);
        var label = PcLayoutBuilder.Caption(rect, word, FontSize(kit, 13), Alignment.MiddleCenter, Vector4.One, new(4));
        label.SmallestSize = FontSize(kit, 9);
        if (key != null)
            kit.Keyed(label, key, word);
        return RoundButton(rect, ChatPanel.BubbleColor, 1.5f, tapped);
    }

    /// <summary>The handle at a panel's inner edge that closes it.</summary>
    /// <param name="side">0 for the panel's left edge, 1 for its right one.</param>
    public static void CloseHandle(UiRect panel, HudKit kit, float side, string sign, Action close)
    {
        var rect = ZyrUi.Rect(panel, "Close");
        rect.Hang(new(side, 0.5f), default, new(34, 68));
        rect.Pivot = new(0.5f);
        PcLayoutBuilder.Caption(rect, sign, FontSize(kit, 18), Alignment.MiddleCenter, Vector4.One);
        RoundButton(rect, ChatPanel.GoldColor, 1, close);
    }

    public static Button RoundButton(UiRect rect, Vector4 color, float shrink, Action tapped)
    {
        var back = Rounded(rect, color, shrink);
        back.TakesTouches = true;
        var button = rect.Owner.Add<Button>(made => made.Target = back);
        button.Clicked += () => HudKit.Guard(tapped);
        return button;
    }
}

/// <summary>Stands for a panel at the side of the screen, which Escape closes.</summary>
sealed class SidePanelKeys : OpenWindow
{
    public Action? Close { get; set; }

    /// <summary>Closes a list or box over the panel's lines; false when none was open.</summary>
    public Func<bool>? CloseInner { get; set; }

    protected internal override bool Asks => false;

    protected internal override bool TakeEscape()
    {
        if (CloseInner?.Invoke() != true)
            Close?.Invoke();
        return true;
    }
}
