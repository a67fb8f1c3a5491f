/*
 * Shows one window of clickable controls and one of gauges, with most controls reporting through
 * Say so that a tap can be seen to arrive. Build runs from KitPage.Open, places everything in
 * desktop pixels that the layout builder scales, and fills combo and gauges. Step works on those
 * two afterwards, so it relies on Build having run. Starting states are mostly set before the
 * handlers are attached, which keeps the setup itself from being reported.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes.Kit;

/// <summary>Buttons, tabs, check boxes, spin boxes, drop lists and gauges.</summary>
public sealed class ControlsPage : KitPage
{
    readonly List<ZyrGauge> gauges = [];
    PcCombo combo = null!;

    public override string Name => "controls";

    protected override void Build()
    {
        var window = Window("Controls", 10, 10, 300, 330);
        PcTab[] tabs = [.. Enumerable.Range(0, 3).Select(i => PcTab.Create(window, $"Tab {i}", 20 + i * 66, 40, 64, 24,
            @"interface\ifcommon\com_tab_off.ddj", @"interface\ifcommon\com_tab_on.ddj", ((string[])["Bag", "Skills", "Friends"])[i], Scale))];
        // Each handler captures the whole array, because a click on one tab has to change the
        // other tabs too.
        foreach (var tab in tabs)
            tab.Button.Clicked += () =>
            {
                // Visiting all three tabs, the clicked one included, leaves exactly one on, even
                // if it was on already.
                foreach (var other in tabs)
                    other.On = other == tab;
                Say(tab.Label.Text);
            };
        // No click has happened yet, so the first tab is switched on by hand.
        tabs[0].On = true;

        for (var i = 0; i < 3; i++)
        {
            var button = PcLayoutBuilder.PictureButton(window, "Button", @"interface\ifcommon\com_mid_button02.ddj", 20 + i * 84, 74, 80, 24, Scale);
            PcLayoutBuilder.AddText((UiRect)button.Transform, ((string[])["Buy", "Sell", "Repair"])[i], 0, 0, 80, 24, Alignment.MiddleCenter, Pale, Scale);
            // Only "Buy" and "Sell" (i = 0 and 1) can be used; "Repair" shows the look of a
            // disabled button.
            button.Interactable = i < 2;
            button.Clicked += () => Say("Clicked");
        }

        // The three radio buttons share this one group, while the check boxes have none and change
        // independently. Each radio joins before its On is set, and only the second starts on.
        var group = new PcCheckGroup();
        for (var i = 0; i < 3; i++)
        {
            var check = PcCheck.Create(PcLayoutBuilder.Place(window, "Check", 20, 108 + i * 22, 16, 16, Scale),
                @"interface\ifcommon\com_checkbutton_off.ddj", @"interface\ifcommon\com_checkbutton_on.ddj", Scale)!;
            Text(window, $"Option {i + 1}", 42, 108 + i * 22, 90, 16);
            check.On = i != 1;
            check.Changed += on => Say($"Ticked: {on}");
            var radio = PcCheck.Create(PcLayoutBuilder.Place(window, "Radio", 150, 108 + i * 22, 16, 16, Scale),
                @"interface\ifcommon\com_radiobutton_off.ddj", @"interface\ifcommon\com_radiobutton_on.ddj", Scale)!;
            Text(window, $"Choice {i + 1}", 172, 108 + i * 22, 90, 16);
            radio.Group = group;
            radio.On = i == 1;
        }

        var pages = PcSpin.Create(PcLayoutBuilder.Place(window, "Pages", 20, 184, 54, 16, Scale), null, null, pageNumbers: true, Pale, Scale)!;
        pages.SetRange(0, 4);
        // Values count from 0 but are told from 1, so the range 0 to 4 reads as pages 1 to 5.
        pages.ValueChanged += page => Say($"Page {page + 1}");
        var names = PcSpin.Create(PcLayoutBuilder.Place(window, "Names", 122, 184, 100, 16, Scale),
            PcLayoutBuilder.OwnSection(Layouts, "ifspin_option.txt"), null, pageNumbers: false, Pale, Scale)!;
        names.SetLabels(["Low", "Mid", "High"]);
        names.Value = 2;

        combo = PcCombo.Create(PcLayoutBuilder.Place(window, "Combo", 20, 212, 150, 20, Scale), Pale, Scale)!;
        combo.SetItems(Enumerable.Range(1, 9).Select(static i => $"Valley {i}"));
        combo.Selected = 2;
        combo.Changed += index => Say(combo.SelectedText ?? "nothing");

        var gauge = Window("Gauges", 320, 10, 250, 170);
        foreach (var (name, picture, color) in ((string, string, Vector4)[])
            [("Life", "quick_hp", new(0.7f, 0.1f, 0.1f, 1)), ("Mana", "quick_mp", new(0.1f, 0.2f, 0.7f, 1)), ("No picture", "none", new(0.2f, 0.6f, 0.3f, 1))])
        {
            // The list grows by one in each pass, so its count gives the row: 44, 78, then 112.
            var y = 44 + gauges.Count * 34;
            Text(gauge, name, 24, y, 60, 20);
            var place = PcLayoutBuilder.Place(gauge, name, 90, y, 136, 20, Scale);
            place.Owner.Add<Picture>(static ground => ground.Color = ZyrUi.FieldColor);
            var made = ZyrGauge.Create(place, ZyrUiTextures.If("ifcommon", picture + ".ddj"), color, 11 * Scale);
            ZyrUi.Fill((UiRect)made.Transform);
            gauges.Add(made);
        }
    }

    public override void Step(int frame)
    {
        // The list is open by frame 30, the one that KitPage names for pictures unless a page
        // overrides it.
        if (frame == 20)
            combo.Open();
        // The sine keeps each value between 100 and 2900 of 3000, so no gauge runs quite empty or
        // full. The i * 2 shifts the waves, so the gauges don't move together.
        for (var i = 0; i < gauges.Count; i++)
            gauges[i].Set((long)(1500 + 1400 * MathF.Sin((float)Clock.Time * 0.7f + i * 2)), 3000, showNumbers: true);
    }
}
