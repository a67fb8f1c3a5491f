using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The extra game settings. A choice counts at once, but the server only keeps what the player saves.</summary>
public sealed class GameSettingsWindow(WindowContext context, ZyrGameSettingsFeature host) : GameWindow(context)
{
    const int Width = 598, Height = 344, PageX = 17, PageY = 63, BoxWidth = 260, BoxHeight = 28;
    const string FrameDdj = @"interface\frame\mframe_wnd_", SubFrameDdj = @"interface\vuve\subframe_", TileDdj = @"interface\vuve\com_bg_tile_main.ddj";
    const string TabOff = @"interface\option\opt_long_tab_off.ddj", TabOn = @"interface\option\opt_long_tab_on.ddj", BoxDdj = @"interface\option\opt_key2_long.ddj";
    const string ButtonDdj = @"interface\ifcommon\com_mid_button02.ddj", PlusDdj = @"interface\ifcommon\com_plus_button.ddj";
    const string CheckOff = @"interface\ifcommon\com_checkbutton_off.ddj", CheckOn = @"interface\ifcommon\com_checkbutton_on.ddj";

    /// <summary>The choices that stand on the first page: one does nothing here.</summary>
    public static IReadOnlyList<int> PhonePage { get; } = [0, 1, 3, 5, 6, 7, 8, 9, 10, 11];

    static readonly string[] pageNames = ["Settings", "Alerts"];

    readonly (PcTab Tab, UiRect Page)[] pages = new (PcTab, UiRect)[pageNames.Length];
    readonly Dictionary<int, PcCheck> pageBoxes = [], alertBoxes = [];

    /// <param name="tab">0 the settings, 1 the alerts.</param>
    public void ShowTab(int tab)
    {
        for (var i = 0; i < pages.Length; i++)
            (pages[i].Tab.On, pages[i].Page.Owner.ActiveSelf) = (i == tab, i == tab);
    }

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "CIFPGameSettings", FrameDdj, Width, Height, Context.Say("UIIT_CTL_GAME_SETTINGS", "Game Settings"), scale);
        var content = PcLayoutBuilder.Place(frame.Root, "Content", 0, 0, Width, Height, scale);
        BrenxTitleUi.Tile(content, "Tile", TileDdj, 33, 61, 535, 235, scale);
        BrenxTitleUi.Frame(content, "Frame", SubFrameDdj, 17, 63, 567, 231, scale);
        for (var i = 0; i < pages.Length; i++)
        {
            var shows = i;
            pages[i] = (PcTab.Create(content, "Tab " + pageNames[i], PageX + 124 * i, 40, 120, 24, TabOff, TabOn, pageNames[i], scale),
                PcLayoutBuilder.Place(content, pageNames[i], PageX, PageY, 567, 231, scale));
            pages[i].Tab.Button.Clicked += () => ShowTab(shows);
        }
        foreach (var slot in PhonePage)
            pageBoxes[slot] = Box(pages[0].Page, $"Option {slot}", GameSettingsValues.PagePlace(slot), GameSettingsValues.PageNames[slot], on => host.SetPage(slot, on));
        foreach (var slot in GameSettingsValues.AlertSlots)
            alertBoxes[slot] = Box(pages[1].Page, $"Alert {slot}", GameSettingsValues.AlertPlace(slot), GameSettingsValues.AlertNames[slot], on => host.SetAlert(slot, on));
        var (x, y) = GameSettingsValues.AlertPlace(GameSettingsValues.AlertSpawned);
        PcLayoutBuilder.PictureButton(pages[1].Page, $"Alert {GameSettingsValues.AlertSpawned} filter", PlusDdj, x + 208, y + 5, 18, 18, scale).Clicked += host.ToggleFilter;
        BrenxTitleUi.TextButton(content, "Save", ButtonDdj, 183, 304, 112, 24, "Save", scale, () =>
        {
            host.Save();
            Close();
        });
        BrenxTitleUi.TextButton(content, "Cancel", ButtonDdj, 303, 304, 112, 24, "Cancel", scale, Close);
        PcLayoutBuilder.OverFrame(frame, content);
        return frame;
    }

    protected override void Opened() => ShowTab(0);

    protected override void Closed() => host.HideFilter();

    protected override void Redraw(PcWindow window)
    {
        foreach (var (slot, box) in pageBoxes)
            box.SetWithoutNotify(host.Values.Page(slot));
        foreach (var (slot, box) in alertBoxes)
            box.SetWithoutNotify(host.Values.Alert(slot));
        var zoom = pageBoxes[GameSettingsValues.InfiniteZoom];
        zoom.Interactable = host.ZoomAllowed;
        if (!zoom.Interactable)
            zoom.SetWithoutNotify(false);
    }

    PcCheck Box(UiRect page, string name, (int X, int Y) at, string label, Action<bool> changed)
    {
        var scale = Context.Scale;
        var box = PcLayoutBuilder.Place(page, name, at.X, at.Y, BoxWidth, BoxHeight, scale);
        BrenxTitleUi.Picture(box, "Picture", BoxDdj, 0, 0, BoxWidth, BoxHeight, scale);
        BrenxTitleUi.Text(box, label, Alignment.UpperLeft, 8, 6, 144, 24, Vector4.One, scale);
        var check = PcCheck.Create(PcLayoutBuilder.Place(box, "Check", 232, 5, 16, 16, scale), CheckOff, CheckOn, scale)!;
        check.Changed += changed;
        return check;
    }
}
