using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Boxes for what pets may pick up. A tick counts at once; the computer keeps it when the player confirms.</summary>
public sealed class ZyrPetFilterWindow(WindowContext context, ZyrPetFilterFeature host) : GameWindow(context)
{
    const int Width = 376, Height = 410, CheckSize = 16, LabelShift = 18, LabelHeight = 16, AboutShift = 20, AboutWidth = 315, AboutHeight = 26;

    /// <summary>From the pet window's corner, so that both can be seen.</summary>
    const int FromPetX = 50, FromPetY = 30;

    const string FrameDdj = @"interface\frame\mframe_wnd_", SubFrameDdj = @"interface\inventory\int_window_", TileDdj = @"interface\ifcommon\bg_tile\com_bg_tile_b.ddj";
    const string TabOffDdj = @"interface\ifcommon\com_long_tab_off.ddj", TabOnDdj = @"interface\ifcommon\com_long_tab_on.ddj";
    const string ConfirmDdj = @"interface\ifcommon\com_mid_button02.ddj", CheckDdj = @"interface\ifcommon\com_checkbutton.ddj", CheckOnDdj = @"interface\ifcommon\com_checkbutton_on.ddj";

    static readonly Vector4 headerColor = HudKit.Argb(0xFFEFDAA4);

    readonly (PcTab Tab, UiRect Page)[] pages = new (PcTab, UiRect)[PetFilterPages.Tabs.Count];
    readonly List<(PetFilterPages.Option Option, UiRect Place, PcCheck Check)> boxes = new(BrenxPetFilter.Count);

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;

    /// <param name="petWindow">Where it shall stand; null for the middle. A window that is open stays where it is.</param>
    public void OpenBeside(UiRect? petWindow)
    {
        if (IsOpen)
        {
            PcWindowPlace.Front(Window!.Root);
            return;
        }
        Open();
        if (petWindow == null || Window?.Root is not { ParentRect: { } parent } root)
            return;
        var (from, to, unit) = (root.AreaIn(parent), petWindow.AreaIn(parent), Context.Scale * root.AreaIn(parent).Width / root.Size.X);
        root.AnchoredPosition += PcLayoutBuilder.Snap(new(to.Left + FromPetX * unit - from.Left, to.Top + FromPetY * unit - from.Top));
        PcDragArea.KeepInside(root);
    }

    public void ShowTab(int shown)
    {
        for (var i = 0; i < pages.Length; i++)
            (pages[i].Tab.On, pages[i].Page.Owner.ActiveSelf) = (i == shown, i == shown);
    }

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "Pet filter", FrameDdj, Width, Height, Say("CAPTION_TEXT", "Pet Filter"), scale);
        var content = PcLayoutBuilder.Place(frame.Root, "Content", 0, 0, Width, Height, scale);
        BrenxTitleUi.Tile(content, "Tile", TileDdj, 33, 61, 313, 301, scale);
        BrenxTitleUi.Frame(content, "Frame", SubFrameDdj, 17, 63, 345, 297, scale);
        for (var i = 0; i < pages.Length; i++)
        {
            var (shows, (key, english)) = (i, PetFilterPages.Tabs[i]);
            pages[i] = (PcTab.Create(content, $"Tab {i}", 17 + 72 * i, 40, 72, 24, TabOffDdj, TabOnDdj, Say(key, english), scale),
                PcLayoutBuilder.Place(content, $"Page {i}", 0, 0, Width, Height, scale));
            pages[i].Tab.Button.Clicked += () => ShowTab(shows);
        }
        foreach (var header in PetFilterPages.Headers)
            BrenxTitleUi.Text(pages[header.Page].Page, Say(header.Key, header.English), Alignment.MiddleLeft, header.X, header.Y, 345 - header.X, 16, headerColor, scale);
        foreach (var option in PetFilterPages.Options)
            Add(option, scale);
        BrenxTitleUi.TextButton(content, "Confirm", ConfirmDdj, 139, 368, 112, 24, Say("CONFIRM_TEXT", "Confirm"), scale, host.Save);
        PcLayoutBuilder.OverFrame(frame, content);
        return frame;
    }

    protected override void Opened() => ShowTab(0);

    protected override void Redraw(PcWindow window)
    {
        foreach (var (option, place, check) in boxes)
        {
            place.Owner.ActiveSelf = option.Degree <= host.MaxDegree;
            check.SetWithoutNotify(host.Filter[option.Box]);
        }
    }

    /// <summary>The words beside the box tick it, too.</summary>
    void Add(PetFilterPages.Option option, float scale)
    {
        var height = option.About == null ? LabelHeight : AboutShift + AboutHeight;
        var place = PcLayoutBuilder.Place(pages[option.Page].Page, $"Option {option.Box}", option.X, option.Y, LabelShift + (option.About == null ? option.Width : AboutWidth - LabelShift), height, scale);
        var check = PcCheck.Create(PcLayoutBuilder.Place(place, $"Check {option.Box}", 0, 0, CheckSize, CheckSize, scale), CheckDdj, CheckOnDdj, scale)!;
        var words = (UiRect)BrenxTitleUi.Touch(place, "Touch", LabelShift, 0, option.Width, height, scale, () => check.On = !check.On).Transform;
        BrenxTitleUi.Text(words, Say(option.Key, option.English), Alignment.MiddleLeft, 0, 0, option.Width, LabelHeight, Vector4.One, scale);
        if (option.About != null)
            BrenxTitleUi.Text(words, Say(option.AboutKey!, option.About), Alignment.UpperLeft, 0, AboutShift, AboutWidth - LabelShift, AboutHeight, Vector4.One, scale).Wrap = true;
        check.Changed += on => host.SetBox(option.Box, on);
        boxes.Add((option, place, check));
    }

    string Say(string key, string english) => Context.Say(PetFilterPages.KeyStart + key, english);
}
