using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Which potions the bot drinks, and when.</summary>
/// <param name="all">The server has all rows, also those of pets.</param>
sealed class MacroPotionPage : MacroPage
{
    const int RowWidth = 610, RowHeight = 65, RowPitch = 70, SliderWidth = 520;
    const string LeftArrow = @"interface\ifcommon\com_qst_lefttarrow_button.ddj", RightArrow = @"interface\ifcommon\com_qst_rightarrow_button.ddj"; // misspelt in the game's files
    const string Thumb = @"interface\ifcommon\com_scroll_button.ddj";

    static readonly MacroListPlace listPlace = new(21, 40, RowWidth, RowPitch, 3, 633, 57, 155);

    readonly MacroEdited edited;
    readonly Inventory? bag;
    readonly MacroItemTip tip;
    readonly Row[] rows;
    readonly PcCheck autoDetect;
    readonly PcTab characterTab, petTab;
    readonly MacroScrollList character, pets;
    bool showsPets;

    public MacroPotionPage(MacroUi ui, MacroEdited edited, Inventory? bag, MacroItemTip tip, bool all) : base(ui)
    {
        (this.edited, this.bag, this.tip) = (edited, bag, tip);
        ui.Frame("Frame", 5, 18, 663, 254, MacroUi.Well);
        autoDetect = ui.Check("Auto-detect", 20, -40, on =>
        {
            edited.Potion.AutoDetect = on;
            Changed();
        });
        ui.Label(MacroPotion.AutoDetectText, 40, -40, 165);
        characterTab = ui.SubTab("Tab Character", "Character", 14, -9, 232, () => ShowPets(false));
        petTab = ui.SubTab("Tab Pet", "Pet", 251, -9, 232, () => ShowPets(true));
        petTab.Button.Owner.ActiveSelf = all;
        ui.Frame("Black", 14, 27, 645, 234, MacroUi.Square);
        ui.Tile("Tile", 17, 30, 638, 229);
        (character, pets) = (ui.List("Character rows", listPlace), ui.List("Pet rows", listPlace));
        rows = [.. MacroPotion.Rows.Select((info, i) => MakeRow(info, i))];
        character.Set(Listed(pet: false));
        pets.Set(Listed(pet: true));
        ShowPets(false);

        IEnumerable<UiRect> Listed(bool pet) => rows.Where(row => row.Info.Pet == pet && (all || !MacroPotion.IsExtensionRow(row.Info.Id))).Select(static row => row.Root);
    }

    public override string Label => "Auto-Potion";
    public override string Heading => "Configure Auto-Potion";
    public override string? Description => showsPets ? MacroPotion.PetText : MacroPotion.CharacterText;

    /// <summary>The bot finds other potions by itself.</summary>
    public override long Revision
    {
        get
        {
            long sum = 0;
            foreach (var row in edited.Potion.Rows)
                sum = sum * 31 + row.RefObjId;
            return sum;
        }
    }

    public override void Redraw()
    {
        autoDetect.SetWithoutNotify(edited.Potion.AutoDetect);
        for (var i = 0; i < rows.Length; i++)
        {
            var (row, settings) = (rows[i], edited.Potion.Rows[i]);
            var percent = MacroPotion.ClampPercent(settings.Percent);
            row.Check.SetWithoutNotify(settings.Enabled);
            row.Slider?.SetValueWithoutNotify(percent);
            row.Figure?.Text = percent.ToString(CultureInfo.InvariantCulture);
            row.Slot.Set(bag?.Get(bag.FindInBag(settings.RefObjId)), showCount: true);
        }
    }

    /// <summary>A potion goes into the row over which it was let go, if it fits there.</summary>
    public override void Drop(ZyrItem item, Vector2 screen)
    {
        var at = Array.FindIndex(rows, row => row.Slot.Rect is { Owner.IsActive: true } slot && slot.Contains(screen));
        if (at < 0 || item.Ref is not { } kind || !rows[at].Info.Accepts(kind.Type))
            return;
        edited.Potion.Rows[at].RefObjId = kind.Id;
        Redo();
    }

    void ShowPets(bool on)
    {
        showsPets = on;
        tip.Hide();
        (characterTab.On, petTab.On, character.Visible, pets.Visible) = (!on, on, !on, on);
        Redo();
    }

    Row MakeRow(MacroPotionRowInfo info, int i)
    {
        var ui = Ui.In((info.Pet ? pets : character).Area).Part($"Row {info.Id}", 0, 0, RowWidth, RowHeight);
        // Rows that the server doesn't have are in no list.
        ui.Root.Owner.ActiveSelf = false;
        var row = new Row
        {
            Info = info, Root = ui.Root, Slot = ui.Slot("Slot", 14, 16, tip.Tap),
            Check = ui.Check("Check", 70, info.HasSlider ? 10 : 28, on =>
            {
                edited.Potion.Rows[i].Enabled = on;
                Changed();
            }),
        };
        IconDragHandle.OnSlot(row.Slot, static () => true, tip.Hide, screen =>
        {
            if (row.Slot.Rect.Contains(screen))
                return;
            edited.Potion.Rows[i].RefObjId = 0;
            Changed();
        });
        if (!info.HasSlider)
        {
            ui.Label(info.Name, 93, 26, 400, 19);
            return row;
        }
        ui.Label(info.Name, 93, 8, 61, 19);
        ui.Frame("Slider frame", 68, 30, 523, 28, MacroUi.Square);
        ui.Picture("Figure back", @"interface\pet\pt_figure.ddj", 154, 10, 36, 20);
        row.Figure = ui.Label("1", 157, 14, 27, 12, align: Alignment.MiddleCenter);
        ui.Label("%", 187, 8, 18, 22);
        row.Slider = MakeSlider(ui);
        row.Slider?.ValueChanged += percent =>
        {
            edited.Potion.Rows[i].Percent = percent;
            row.Figure.Text = percent.ToString(CultureInfo.InvariantCulture);
        };
        return row;
    }

    static PcScrollBar? MakeSlider(MacroUi ui)
    {
        var slider = PcScrollBar.CreateSlider(ui.Part("Slider", 72, 32, SliderWidth, 24).Root, @"interface\option\opt_volume2.ddj",
            PcLayoutBuilder.OwnSection(ui.Context.Layouts, "ifsliderctrl.txt"), ui.Scale);
        if (slider == null)
            return null;
        foreach (var (name, picture) in ((string, string)[])[("PREV", LeftArrow), ("NEXT", RightArrow), ("THUMB", Thumb)])
            if (slider.Owner.Find("GDR_SLIDER_CTRL_BTN_" + name)?.Get<Button>() is { } button && ZyrUiTextures.Get(picture) is { } texture)
            {
                PcLayoutBuilder.ChangePicture(button, picture, focusStays: false);
                ((UiRect)button.Transform).SizeDelta = PcLayoutBuilder.Snap(new Vector2(texture.Width, texture.Height) * ui.Scale);
            }
        slider.Layout(0, 0, 495, 0, 20, 2, 459);
        slider.SetRange(MacroPotion.MinPercent, MacroPotion.MaxPercent, 1, keepValue: false);
        return slider;
    }

    sealed class Row
    {
        public required MacroPotionRowInfo Info { get; init; }
        public required UiRect Root { get; init; }
        public required PcSlot Slot { get; init; }
        public required PcCheck Check { get; init; }

        /// <summary>Null for what is drunk at any level.</summary>
        public PcScrollBar? Slider { get; set; }
        public PcText? Figure { get; set; }
    }
}
