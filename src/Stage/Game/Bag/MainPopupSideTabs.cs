using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The round buttons down the popup's left side, one a page and one for the mall, which servers with the older look have.
/// The layout has no place for the mall's: it takes the topmost one, and the others move down. Sizes are desktop pixels.
/// </summary>
public sealed class MainPopupSideTabs
{
    const string Layout = "ifmainpopup.txt", DecoName = "GDR_MAINPOPUP_LEFT_DECO_STATIC";
    const string Pictures = @"interface\mainpopup\", MallPicture = Pictures + "main_sysbutton_mall.ddj";
    const string EightCirclesPicture = Pictures + "main_systab_8.ddj", SixCirclesPicture = Pictures + "main_systab.ddj";
    const int MovedWithoutMall = 18, SixCirclesHeight = 284;

    readonly float scale;
    readonly List<Tab> tabs = [];
    readonly Tab? academy, mall, deco;
    readonly int pitch;

    public MainPopupSideTabs(UiRect frame, WindowContext context, Action<char> tapped, Action openMall)
    {
        scale = context.Scale;
        if (PcLayoutBuilder.OwnSection(context.Layouts, Layout) is not { } section)
            return;
        if (section.Find(DecoName) is { Ddj: { Length: > 0 } ground } shown)
            deco = Place(PcLayoutBuilder.AddPicture(frame, DecoName, ground, 0, 0, 1, 1, scale)?.Rect, AreaOf(shown), ground);
        foreach (var row in MainPopupPages.SideButtons)
            if (section.Find(row.Name) is { Ddj: { Length: > 0 } picture } control)
                tabs.Add(MakeButton(row.Name, picture, AreaOf(control), row.RoundHit, context.Say(row.TooltipKey, ""), () => tapped(row.Page)) with { Page = row.Page });
        academy = tabs.Find(static tab => tab.Page == MainPopupPages.Academy);

        if (ZyrUiTextures.Get(MallPicture) != null && tabs.OrderBy(static tab => tab.Area.Y).Take(2).ToArray() is [var first, var second] && second.Area.Y > first.Area.Y)
        {
            pitch = second.Area.Y - first.Area.Y;
            mall = MakeButton("ItemMall", MallPicture, first.Area, isRound: true, context.Say("UIIT_STT_MIRELMALL", ""), openMall);
        }
        WithoutAcademy = false;
        Shown = false;

        Tab MakeButton(string name, string picture, Place area, bool isRound, string help, Action run)
        {
            var button = PcLayoutBuilder.PictureButton(frame, name, picture, area.X, area.Y, area.Width, area.Height, scale);
            var rect = (UiRect)button.Transform;
            if (isRound)
                button.Owner.Add<MiniInfoRoundHit>();
            ControlTip.On(rect, () => help, scale, blockClick: true);
            button.Clicked += run;
            return new(rect, area, picture);
        }

        static Tab? Place(UiRect? rect, Place area, string picture) => rect == null ? null : new(rect, area, picture);
    }

    /// <summary>What all buttons lie on.</summary>
    public UiRect? Ground => deco?.Rect;

    /// <summary>Pages that have a button.</summary>
    public int Count => tabs.Count;

    public bool Shown
    {
        get;
        set
        {
            field = value;
            foreach (var tab in tabs)
                tab.Rect.Owner.ActiveSelf = value && !(WithoutAcademy && tab == academy);
            mall?.Rect.Owner.ActiveSelf = value;
            deco?.Rect.Owner.ActiveSelf = value;
        }
    }

    /// <summary>Leaves the academy's button out and closes its gap.</summary>
    public bool WithoutAcademy
    {
        get;
        set
        {
            field = value;
            var hasEight = mall != null && !value;
            var up = hasEight ? pitch / 2 : 0;
            var down = mall != null ? pitch - up : value ? MovedWithoutMall : 0;
            foreach (var tab in tabs)
                Move(tab, mall == null && tab == academy ? 0 : down);
            Move(mall, -up);
            if (deco == null)
                return;
            var hasSix = mall == null && value && ZyrUiTextures.Get(SixCirclesPicture) != null;
            Move(deco, hasSix ? down : -up, hasSix ? SixCirclesHeight : deco.Area.Height + (hasEight ? pitch : 0));
            deco.Rect.Owner.Get<Picture>()?.Texture = ZyrUiTextures.Get(hasSix ? SixCirclesPicture : hasEight ? EightCirclesPicture : deco.Picture) ?? ZyrUiTextures.Get(deco.Picture);
            Shown = Shown;
        }
    }

    public UiRect? ButtonOf(char page) => tabs.Find(tab => tab.Page == page)?.Rect;

    /// <summary>Moves a part down from where the layout has it.</summary>
    void Move(Tab? tab, int down, int? height = null) =>
        PcLayoutBuilder.Move(tab?.Rect, tab?.Area.X ?? 0, (tab?.Area.Y ?? 0) + down, tab?.Area.Width ?? 0, height ?? tab?.Area.Height ?? 0, scale);

    static Place AreaOf(IfControl control)
    {
        Span<int> rect = stackalloc int[4];
        control.Read("Rect", rect);
        return new(rect[0], rect[1], rect[2], rect[3]);
    }

    readonly record struct Place(int X, int Y, int Width, int Height);

    /// <param name="Area">Where the layout has it.</param>
    sealed record Tab(UiRect Rect, Place Area, string Picture)
    {
        public char Page { get; init; }
    }
}
