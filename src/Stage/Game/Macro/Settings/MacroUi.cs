using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Makes the parts of the bot's settings in a rectangle. Places are desktop pixels from its top left.</summary>
readonly record struct MacroUi(UiRect Root, WindowContext Context)
{
    // Sets of pictures for frames, and a ground for rows.
    public const string Box = @"interface\option\opt_inner_box_", Well = @"interface\inventory\int_window_", Square = @"interface\ifcommon\com_blacksquare_";
    public const string Plank = @"interface\option\opt_key2_long.ddj";

    const string SubTabOff = @"interface\option\opt_video_tab_long01_off.ddj", SubTabOn = @"interface\option\opt_video_tab_long01_on.ddj";
    const string Ground = @"interface\ifcommon\bg_tile\com_bg_tile_a.ddj", SlotGround = @"interface\messagebox\msgbox_itemwindow.ddj";
    const int TextHeight = 16, SlotSide = 32, SlotInset = 6;

    public static readonly Vector4 LabelColor = HudKit.Argb(0xFFEFDAA4), HeadingColor = HudKit.Argb(0xFFF0D9A8);

    public float Scale => Context.Scale;

    public MacroUi Part(string name, float x, float y, float w, float h) => new(PcLayoutBuilder.Place(Root, name, x, y, w, h, Scale), Context);
    public MacroUi In(UiRect rect) => new(rect, Context);

    public void Frame(string name, float x, float y, float w, float h, string pictures) => PcLayoutBuilder.Frame8(Part(name, x, y, w, h).Root, pictures, Scale);

    public UiRect Tile(string name, float x, float y, float w, float h, string picture = Ground)
    {
        var tile = Part(name, x, y, w, h).Root;
        PcLayoutBuilder.Tile(tile, picture, Scale);
        return tile;
    }

    public void Picture(string name, string path, float x, float y, float w, float h) => PcLayoutBuilder.AddPicture(Root, name, path, x, y, w, h, Scale);

    public PcText Label(string text, float x, float y, float w, float h = TextHeight, Vector4? color = null, Alignment align = Alignment.MiddleLeft) =>
        PcLayoutBuilder.AddText(Root, text, x, y, w, h, align, color ?? Vector4.One, Scale);

    public PcCheck Check(string name, float x, float y, Action<bool> changed)
    {
        var check = PcLayoutBuilder.AddCheck(Root, Context.Layouts, name, x, y, Scale);
        check.Changed += changed;
        return check;
    }

    /// <summary>A round one.</summary>
    public PcCheck Radio(string name, float x, float y, Action<bool> changed)
    {
        var check = PcCheck.Create(Part(name, x, y, TextHeight, TextHeight).Root, PartyUi.RadioOff, PartyUi.RadioOn, Scale)!;
        check.FitMark();
        check.Changed += changed;
        return check;
    }

    public PcCombo Combo(string name, float x, float y, float w, float h, Action<int>? chosen = null)
    {
        var combo = PcCombo.Create(Part(name, x, y, w, h).Root, Vector4.One, Scale)!;
        combo.Changed += chosen;
        return combo;
    }

    public PcTab SubTab(string name, string label, float x, float y, float w, Action chosen)
    {
        var tab = PcTab.Create(Root, name, x, y, w, 28, SubTabOff, SubTabOn, label, Scale);
        tab.Button.Clicked += chosen;
        return tab;
    }

    public Button Button(string name, string picture, float x, float y, float w, float h, Action clicked, string? label = null)
    {
        var button = PcLayoutBuilder.PictureButton(Root, name, picture, x, y, w, h, Scale);
        if (label != null)
            In((UiRect)button.Transform).Label(label, 0, 0, w, h, align: Alignment.MiddleCenter);
        button.Clicked += clicked;
        return button;
    }

    /// <summary>An item's slot with the ground around it.</summary>
    public PcSlot Slot(string name, float x, float y, Action<PcSlot> tapped)
    {
        Picture(name + " back", SlotGround, x - SlotInset, y - SlotInset, SlotSide + 2 * SlotInset + 4, SlotSide + 2 * SlotInset + 4);
        return new(Part(name, x, y, SlotSide, SlotSide).Root, 0, null, Scale, tapped);
    }

    public MacroScrollList List(string name, MacroListPlace place) => new(Root, Context.Layouts, name, place, Scale);
}
