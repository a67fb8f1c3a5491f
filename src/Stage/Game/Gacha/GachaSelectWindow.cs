using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Asks which prizes the machine shall show and, where the server allows it, how it plays.</summary>
sealed class GachaSelectWindow(WindowContext context, ZyrGachaFeature feature, IReadOnlyList<GachaCategory> categories)
    : FramedBox(context, "CIFGhachaSelectWnd", feature.VivezAdaFlag == VivezAdaRules.FlagPlayModes ? Width + Widen : Width, 257)
{
    const string Prefix = "GDR_GHACHA_SELECT_", CheckPicture = @"interface\ifcommon\com_checkbutton.ddj", CheckedPicture = @"interface\ifcommon\com_checkbutton_on.ddj";

    // Desktop pixels. With the ways to play the window is wider, and its button stands in the middle again.
    const int Width = 319, Widen = 180, OkShift = Widen / 2, ComboRows = 12;
    const int BoxX = 313, BoxY = 42, BoxWidth = 174, BoxHeight = 172, TitleY = 44, TextHeight = 24, CheckX = 328, LabelX = 348, LabelWidth = 120, CheckSize = 16, RowY = 76, RowPitch = 36;

    readonly PcCheck?[] modes = new PcCheck?[VivezAdaRules.Modes];
    PcCombo? category, entry, degree;

    protected override string LayoutFile => "ifghachaselectwnd.txt";
    protected override bool HasClose => true;

    GachaCategory? Category => categories.ElementAtOrDefault((category?.Selected ?? 0) - 1);
    GachaEntry? Entry => Category?.Entries.ElementAtOrDefault((entry?.Selected ?? 0) - 1);

    public override void CloseByPlayer() => feature.RequestClose();

    protected override void Built(PcWindow window)
    {
        category = Combo("COMBOBOX1", () => Offer(entry, Category?.Entries.Select(each => Name(each.LabelKey))));
        entry = Combo("COMBOBOX2", OfferDegrees);
        degree = Combo("COMBOBOX3", static () => { });
        Offer(category, categories.Select(each => Name(each.LabelKey)));
        Offer(entry, null);
        OfferDegrees();
        window.Use(Prefix + "START_BTN", Start);
        if (feature.VivezAdaFlag == VivezAdaRules.FlagPlayModes)
            AddModes(window);

        PcCombo? Combo(string name, Action chosen)
        {
            var combo = window.Combo(Prefix + name);
            combo?.VisibleRows = ComboRows;
            combo?.Changed += _ => chosen();
            return combo;
        }
    }

    string Name(string key) => Context.Say(key, key);

    void OfferDegrees() => Offer(degree, Entry is not { Degrees: > 0 and var count } ? null
        : Enumerable.Range(1, count).Select(number => GachaRules.DegreeLine(number, Context.Say("UIIT_STT_CLASS", "Degree"))));

    /// <summary>Fills a list behind a first line that chooses nothing.</summary>
    void Offer(PcCombo? combo, IEnumerable<string>? lines)
    {
        combo?.SetItems(lines == null ? [Context.Say("UIIT_CTL_WARENETWORK_SCAN_END", "None")]
            : [Context.Say("UIIT_CTL_WARENETWORK_SCAN_SELECT", "Choose"), .. lines]);
        combo?.SetSelectedWithoutNotify(0);
        if (combo == entry)
            OfferDegrees();
    }

    void AddModes(PcWindow window)
    {
        foreach (var wide in new[] { "TITLE", "BG" })
            if (window.Find(Prefix + wide) is { } rect)
                rect.SizeDelta += PcLayoutBuilder.Snap(new(Widen * Context.Scale, 0));
        if (window.Find(Prefix + "START_BTN") is { } start)
            start.AnchoredPosition += PcLayoutBuilder.Snap(new(OkShift * Context.Scale, 0));
        PcLayoutBuilder.Frame8(PcLayoutBuilder.Place(window.Root, "Play Mode box", BoxX, BoxY, BoxWidth, BoxHeight, Context.Scale), @"interface\option\opt_inner_box_", Context.Scale);
        PcLayoutBuilder.AddText(window.Root, VivezAdaRules.TitleText, BoxX, TitleY, BoxWidth, TextHeight, Alignment.UpperCenter, Vector4.One, Context.Scale);
        var group = new PcCheckGroup();
        for (var mode = 0; mode < modes.Length; mode++)
        {
            var y = RowY + mode * RowPitch;
            PcLayoutBuilder.AddText(window.Root, VivezAdaRules.ModeLabels[mode], LabelX, y, LabelWidth, TextHeight, Alignment.UpperLeft, Vector4.One, Context.Scale);
            var check = PcCheck.Create(PcLayoutBuilder.Place(window.Root, $"Mode {mode}", CheckX, y, CheckSize, CheckSize, Context.Scale), CheckPicture, CheckedPicture, Context.Scale)!;
            check.Group = group;
            check.SetWithoutNotify(mode == VivezAdaRules.ModeNormal);
            modes[mode] = check;
        }
    }

    void Start()
    {
        if (Entry is not { } chosen)
            return;
        var mode = modes[0] == null ? VivezAdaRules.ModeNormal : VivezAdaRules.ChosenMode([.. modes.Select(static check => check is { On: true })]);
        if (mode < 0)
            feature.Notice(VivezAdaRules.SelectModeText);
        else
            feature.Start(chosen, (byte)Math.Clamp(degree?.Selected ?? 0, 0, chosen.Degrees), mode);
    }
}
