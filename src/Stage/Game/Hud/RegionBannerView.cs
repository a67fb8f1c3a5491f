using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Lobby;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The name of the area that the player came to, for some seconds.</summary>
public sealed class RegionBannerView : Component
{
    /// <summary>The banner in the game's layout, and the layout of its lines.</summary>
    public const string ControlName = "GDR_REGION_INFO_VIEW", Layout = "ifregionview.txt";
    public const string DecoPicture = @"interface\game\area_deco.ddj";
    public const int TitleId = 1, AboutId = 11, LevelId = 12;

    const int TitleFontIndex = 4, TitleBoxWidth = 1000;
    const float TitleGrowth = 1.5f;

    LobbyFader fader = null!;
    PcText? title, about, level;
    double shownAt = -1;
    float widest;

    public UiRect Root => (UiRect)Transform;

    public static RegionBannerView Build(UiRect hudRoot, InterfaceRegistry? registry, float scale)
    {
        var root = ZyrUi.Rect(hudRoot, "Region banner");
        (root.AnchorMin, root.AnchorMax, root.Pivot) = (new(0.5f, 1), new(0.5f, 1), new(0.5f, 1));
        root.AnchoredPosition = HudKit.Snap(new(0, -RegionBanner.Top * scale));
        root.SizeDelta = HudKit.Snap(new Vector2(RegionBanner.Width, RegionBanner.Height) * scale);
        var view = root.Owner.Add<RegionBannerView>();
        view.Fill(registry, scale);
        view.fader = LobbyFader.Of(root)!;
        view.fader.Set(0);
        // Its picture fades at both sides: only the lines need their room.
        ScreenSpace.Of(hudRoot).Claim(ScreenPlace.AreaName, root, () => view.shownAt < 0 ? default : new(view.widest, root.Size.Y));
        return view;
    }

    public void Show(RegionBannerLines lines)
    {
        title?.Text = lines.Title;
        about?.Text = lines.About;
        level?.Text = lines.Level;
        widest = Math.Max(title?.PreferredWidth ?? 0, Math.Max(about?.PreferredWidth ?? 0, level?.PreferredWidth ?? 0));
        shownAt = Clock.Real;
        fader.FadeFromTo(0, 1, RegionBanner.FadeSeconds, 0);
    }

    protected override void LateUpdate()
    {
        const int longAgo = 1000;

        var late = (Clock.Real - shownAt) * 1000 - RegionBanner.HoldMs;
        if (shownAt < 0 || late <= 0)
            return;
        shownAt = -1;
        // It was hidden with the interface, and may come back in another area.
        if (late > longAgo)
            fader.Set(0);
        else
            fader.FadeFromTo(1, 0, RegionBanner.FadeSeconds, 0);
    }

    void Fill(InterfaceRegistry? registry, float scale)
    {
        var control = new HudKit(scale, registry).Ginterface(ControlName);
        if (HudKit.SetPicture(Root, control?.Ddj ?? DecoPicture) is { } ground && control?.Color is { Length: 4 } color)
            ground.Color = new Vector4(color[1] & 255, color[2] & 255, color[3] & 255, color[0] & 255) / 255;
        if (registry?.Layout(Layout) == null)
            return;
        var lines = PcLayoutBuilder.Build(Root, registry, Layout, "Create", null, scale);
        // Whoever presses there means the world behind it.
        lines.Root.Owner.Add<GroupAlpha>(static group => group.TakesTouches = false);
        const int titleTop = RegionBanner.Top, fromMiddle = RegionBanner.HalfWidth;
        title = Line(lines, TitleId, fromMiddle - TitleBoxWidth / 2, RegionBanner.TitleTop(RegionBanner.RowHeight(RegionBanner.TitleFontPoints)) - titleTop, scale);
        about = Line(lines, AboutId, fromMiddle + RegionBanner.AboutX, RegionBanner.AboutY - titleTop, scale);
        level = Line(lines, LevelId, fromMiddle + RegionBanner.LevelX, RegionBanner.LevelY - titleTop, scale);
        if (title == null)
            return;
        var box = lines.ById[TitleId];
        box.SizeDelta = HudKit.Snap(new(TitleBoxWidth * scale, box.SizeDelta.Y * TitleGrowth));
        (title.Bold, title.Alignment) = (true, Alignment.UpperCenter);
        title.Size = ZyrUi.FontSize(UiText.FontPixels(TitleFontIndex) * TitleGrowth, scale);
    }

    static PcText? Line(PcWindow lines, int id, float x, float y, float scale)
    {
        if (!lines.ById.TryGetValue(id, out var box) || box.Owner.GetBelow<PcText>(inactiveToo: true) is not { } text)
            return null;
        box.Hang(new(0, 1), HudKit.Snap(new Vector2(x, -y) * scale), box.SizeDelta);
        (text.Text, text.RichText, text.Wrap, text.TakesTouches) = ("", false, false, false);
        if (text.Owner.Get<Shadow>() == null)
            ZyrUi.Shade(text, distance: scale);
        return text;
    }
}
