/*
 * The dialog in which the auto potion settings are edited. Built ties the layout's controls to
 * three rows and a delay spinner, Open copies the given settings into them, and Confirm gathers
 * them into a new object, raises Confirmed and closes. Cancelling raises nothing, so the edits are
 * lost. Controls that the layout lacks stay null, and the code goes on with defaults in their
 * place.
 */
using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets the player choose what is drunk for him, when, and from where. Nothing counts until he confirms it.</summary>
sealed class ZyrAutoPotionWindow(WindowContext context)
    : FramedBox(context, "Auto potion", (int)context.Layouts.SizeOf(Prefix, Width, Height).Width, (int)context.Layouts.SizeOf(Prefix, Width, Height).Height)
{
    const int Width = 394, Height = 520, LineHeight = 20;
    const string Prefix = "GDR_AUTO_POTION", Part = "GDR_AUTOPOTION_SLOT_";
    const int LeastPercent = 1, MostPercent = 100, MiddlePercent = 50;

    /// <summary>
    /// The position in the list, not the text, goes into the slot number, so the order matters: key
    /// 0 comes last and has index 9.
    /// </summary>
    static readonly string[] belts = ["F1", "F2", "F3", "F4"], keys = ["1", "2", "3", "4", "5", "6", "7", "8", "9", "0"];

    /// <summary>
    /// Indexed by the constants of AutoPotionSettings. Open and Confirm walk the whole array, so
    /// Built must have filled every index.
    /// </summary>
    readonly Row[] rows = new Row[AutoPotionSettings.Count];
    PcCheck? delayCheck;
    DelaySpin? delay;

    public event Action<AutoPotionSettings>? Confirmed;

    protected override string LayoutFile => "ifautopotion.txt";
    protected override IReadOnlyList<string> Sections => ["Create", "AbnormalSlot", "PotionDelaySlot"];
    protected override string Frame => @"interface\frame\mframe_wnd_";
    protected override string Title => Context.Say("UIIT_PAG_MACROPOTION_TITLE", "Auto potion");
    protected override bool HasClose => true;

    public void Open(AutoPotionSettings settings)
    {
        // When the base doesn't open the window, the controls are left untouched.
        Open();
        if (!IsOpen)
            return;
        for (var i = 0; i < rows.Length; i++)
            rows[i].Show(settings.Entries[i]);
        delayCheck?.SetWithoutNotify(settings.DelayEnabled);
        delay?.Set(settings.DelayMs);
    }

    protected override void Built(PcWindow window)
    {
        Describe(window);
        rows[AutoPotionSettings.Hp] = BuildRow(window[Prefix + "_SLOT_HP"], Context.Say("UIIT_STT_MACROPOTION_HP", "HP"));
        rows[AutoPotionSettings.Mp] = BuildRow(window[Prefix + "_SLOT_MP"], Context.Say("UIIT_STT_MACROPOTION_MP", "MP"));
        // This row has neither slider nor percentage text, hence the two nulls; Row then keeps the
        // percentage it was shown.
        rows[AutoPotionSettings.Abnormal] = new(window.Check(Prefix + "_ABNORMAL_CHECKBOX"),
            Fill(window.Combo(Prefix + "_ABNORMAL_QUICKSLOT_BELT_COMBOBOX"), belts), Fill(window.Combo(Prefix + "_ABNORMAL_QUICKSLOT_COMBOBOX"), keys), null, null);
        delayCheck = window.Check(Prefix + "_DELAY_CHECKBOX");
        // Without this control the delay stays null, and Confirm falls back to the shortest delay.
        if (window[Prefix + "_DELAY_VERTSPINCTRL"] is { } place)
            delay = new(place, Context.Scale);
        window.Use(Prefix + "_OK_BTN", Confirm);
        window.Use(Prefix + "_CANCEL_BTN", Close);
    }

    void Describe(PcWindow window)
    {
        if (window.Find(Prefix + "_DESC_PML") is not { } place)
            return;
        // Collected before the new text is added below, so that only the layout's own texts are
        // switched off.
        var own = new List<PcText>();
        place.Owner.CollectBelow(own, inactiveToo: true);
        foreach (var text in own)
            text.IsEnabled = false;
        // Sizes here are already scaled, while AddText takes unscaled ones and the scale beside
        // them.
        var (width, height) = (place.Size.X / Context.Scale, place.Size.Y / Context.Scale);
        var lines = PcLayoutBuilder.AddText(place, GameMarkup.ToRich(Context.Say("UIIT_STT_MACROPOTION_CONTENTS", "")), 0, 0, width, height,
            Alignment.UpperLeft, Vector4.One, Context.Scale, "Lines");
        (lines.RichText, lines.Wrap) = (true, true);
        lines.LineSpacing = HelpBubble.LineSpacingFor(lines, LineHeight * Context.Scale);
    }

    // Both rows are made of parts with the same names.
    Row BuildRow(UiRect? slot, string name)
    {
        // Get searches below this slot only, which keeps the equal names of the two rows apart.
        // Without a slot nothing is written, and the row is made of nulls.
        Write("NAME", name);
        Write("DATA_UNIT_STA", "%");
        Write("MIN_STA", Digits(LeastPercent));
        Write("CENTER_STA", Digits(MiddlePercent));
        Write("MAX_STA", Digits(MostPercent));
        var slider = Get<PcScrollBar>("SLIDERCTRL");
        if (slider != null)
        {
            slider.UseSmallArrows();
            slider.Layout(0, 0, 312, 0, 20, 2, 276);
            slider.SetRange(LeastPercent, MostPercent, 1, keepValue: false);
        }
        return new(Get<PcCheck>("CHECKBOX"), Fill(Get<PcCombo>("QUICKSLOT_BELT_COMBOBOX"), belts), Fill(Get<PcCombo>("QUICKSLOT_COMBOBOX"), keys), slider, Get<PcText>("DATA"));

        T? Get<T>(string part) where T : Component => slot?.Owner.Find(Part + part)?.GetBelow<T>(inactiveToo: true);
        void Write(string part, string text) => Get<PcText>(part)?.Text = text;
    }

    static PcCombo? Fill(PcCombo? list, string[] items)
    {
        // Starts on the first item without raising an event. Both lists open four rows high, the
        // number of belts, though there are ten keys.
        list?.SetItems(items);
        list?.SetSelectedWithoutNotify(0);
        list?.VisibleRows = belts.Length;
        return list;
    }

    void Confirm()
    {
        // A new object, so the settings given to Open aren't changed. A missing check box counts
        // as off.
        var chosen = new AutoPotionSettings { DelayEnabled = delayCheck is { On: true }, DelayMs = delay?.Value ?? AutoPotionSettings.MinDelayMs };
        for (var i = 0; i < rows.Length; i++)
            chosen.Entries[i] = rows[i].Chosen;
        // Listeners get the choice before the window closes.
        Confirmed?.Invoke(chosen);
        Close();
    }

    static string Digits(int number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>What the player chooses for one need. Abnormal states have no percentage, and keep the one that came.</summary>
    sealed class Row
    {
        readonly PcCheck? check;
        readonly PcCombo? belt, key;
        readonly PcScrollBar? slider;
        readonly PcText? value;
        /// <summary>
        /// The middle value holds until Show brings the entry's own.
        /// </summary>
        byte percent = MiddlePercent;

        public Row(PcCheck? check, PcCombo? belt, PcCombo? key, PcScrollBar? slider, PcText? value)
        {
            (this.check, this.belt, this.key, this.slider, this.value) = (check, belt, key, slider, value);
            slider?.ValueChanged += SetPercent;
            check?.Changed += on => slider?.Interactable = on;
        }

        /// <summary>
        /// Slots count from 1 through all belts. With ten keys to a belt, F2 and key 3 have the
        /// indexes 1 and 2 and give 1 * 10 + 2 + 1 = 13. A missing list, or one with a negative
        /// selection, counts as its first item.
        /// </summary>
        public AutoPotionEntry Chosen => new(check is { On: true }, percent,
            (byte)(Math.Max(0, belt?.Selected ?? 0) * AutoPotionSettings.KeysOfBelt + Math.Max(0, key?.Selected ?? 0) + 1));

        public void Show(AutoPotionEntry entry)
        {
            check?.SetWithoutNotify(entry.Enabled);
            // Without a quick place the lists keep what they show.
            if (entry.Slot is >= 1 and <= AutoPotionSettings.MaxSlot)
            {
                // Undoes the sum in Chosen: slot 13 gives (13 - 1) / 10 = 1, which is F2, and (13
                // - 1) % 10 = 2, which is key 3.
                belt?.SetSelectedWithoutNotify((entry.Slot - 1) / AutoPotionSettings.KeysOfBelt);
                key?.SetSelectedWithoutNotify((entry.Slot - 1) % AutoPotionSettings.KeysOfBelt);
            }
            // Set by hand, since the check box was changed without notice and its Changed handler
            // hasn't run.
            if (slider != null)
                slider.Interactable = entry.Enabled;
            // Clamped to the slider's range only where there is a slider, so 0 becomes 1. Without
            // one the percentage must go back as it came.
            SetPercent(slider == null ? entry.Percent : Math.Clamp((int)entry.Percent, LeastPercent, MostPercent));
            // Takes the clamped value that SetPercent has just stored, and without notice, so
            // SetPercent doesn't run again.
            slider?.SetValueWithoutNotify(percent);
        }

        void SetPercent(int chosen)
        {
            // The number must fit into a byte; the slider's range and the clamp in Show keep it
            // between 1 and 100 for rows with a slider.
            percent = (byte)chosen;
            value?.Text = Digits(chosen);
        }
    }

    /// <summary>Seconds between two drinks, with arrows above each other.</summary>
    sealed class DelaySpin
    {
        const int ArrowWidth = 20, ArrowHeight = 12;

        readonly PcText label;

        public DelaySpin(UiRect place, float scale)
        {
            // Leaves a column of 20 for the arrows at the right, but at least 1 for the box: a
            // place 160 wide at scale 2 gives 80 - 20 = 60.
            var (width, height) = (Math.Max(1, place.Size.X / scale - ArrowWidth), place.Size.Y / scale);
            var box = PcLayoutBuilder.Place(place, "Box", 0, 0, width, height, scale);
            box.Owner.Add<Picture>(static ground => ground.Color = new(0, 0, 0, 1));
            PcLayoutBuilder.Frame8(box, @"interface\ifcommon\com_blacksquare_", scale);
            label = PcLayoutBuilder.AddText(box, "", 0, 0, width, height, Alignment.MiddleCenter, Vector4.One, scale);
            Arrow("Up", 1, AutoPotionSettings.DelayStepMs);
            // Sits at the bottom edge, one arrow height above the end of the place.
            Arrow("Down", height - ArrowHeight, -AutoPotionSettings.DelayStepMs);

            // The name also picks the picture: "Up" leads to ub_up_arrow.ddj. The step is added to
            // the value at the time of the click, and Set keeps the sum within the limits.
            void Arrow(string name, float y, int step) => PcLayoutBuilder.PictureButton(place, name,
                $@"interface\underbar\ub_{name.ToLowerInvariant()}_arrow.ddj", width, y, ArrowWidth, ArrowHeight, scale).Clicked += () => Set(Value + step);
        }

        /// <summary>In milliseconds.</summary>
        public int Value { get; private set; }

        public void Set(int ms)
        {
            // The arrows and Open both come through here, so Value stays within the limits once it
            // has been set.
            Value = Math.Clamp(ms, AutoPotionSettings.MinDelayMs, AutoPotionSettings.MaxDelayMs);
            // Shown in seconds with one decimal, so 1500 reads 1.5, while Value keeps the exact
            // milliseconds.
            label.Text = (Value / 1000d).ToString("0.0", CultureInfo.InvariantCulture);
        }
    }
}
