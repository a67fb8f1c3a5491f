using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>Volumes and quality, for games whose files lack the option window.</summary>
public sealed class ZyrSettingsWindow
{
    const string Pictures = @"interface\option\";

    // Units of the interface.
    const float Width = 640, Height = 380, LabelWidth = 170, RowHeight = 42, BoxScale = 1.5f, StepWidth = 45, CloseWidth = 160;

    /// <summary>The buttons at a slider's ends go from one multiple of it to the next.</summary>
    const int VolumeStep = 10;

    readonly PcText quality;
    readonly List<Action> refresh = [];
    bool isChanged;

    public ZyrSettingsWindow(UiRect parent)
    {
        Root = ZyrUi.Centered(ZyrUi.Panel(parent, "Settings", new(0.03f, 0.03f, 0.04f, 0.98f), 14, 12), Width, Height, 10);
        ZyrUi.Label(Root, "Settings", 24, Alignment.MiddleCenter, ZyrUi.Gold, 34);
        // There are no switches for silence here: it is the slider's end.
        AddVolume("Music", static set => set.MusicOff ? 0 : set.MusicVolume, static (set, value) => (set.MusicVolume, set.MusicOff) = (value, value == 0));
        AddVolume("Sound", static set => set.EffectOff ? 0 : set.EffectVolume, static (set, value) => (set.EffectVolume, set.EffectOff) = (value, value == 0));

        var names = ZyrSettings.QualityNames;
        var picker = AddBox("Graphics", "Picker", "opt_selectbar_1.ddj", 176, 24);
        quality = ZyrUi.Label(picker, "", 20, Alignment.MiddleCenter, ZyrUi.Gold);
        ZyrUi.Fill(quality.Rect);
        AddSteps(picker, step =>
        {
            ZyrSettings.Quality = (ZyrSettings.Quality + step + names.Count) % names.Count;
            Refresh();
        });
        refresh.Add(() => quality.Text = names[ZyrSettings.Quality]);
        Fix((UiRect)ZyrUi.Button(AddRow(46), "Close", Close, 46).Transform, CloseWidth, 46);
        Refresh();
        Root.Owner.ActiveSelf = false;
    }

    public UiRect Root { get; }
    public bool IsOpen => Root.Owner is { Gone: false, ActiveSelf: true };

    /// <summary>Leaves the player to the option window where there is one.</summary>
    public void Toggle()
    {
        if (ZyrOptionFeature.ToggleCurrent() || IsOpen)
        {
            Close();
            return;
        }
        Root.Owner.ActiveSelf = true;
        Refresh();
    }

    void Close()
    {
        Root.Owner.ActiveSelf = false;
        if (isChanged)
            ZyrOptions.Save();
        isChanged = false;
    }

    void Refresh() => refresh.ForEach(static show => show());

    void AddVolume(string name, Func<OptionSet, int> get, Action<OptionSet, int> set)
    {
        var box = AddBox(name, "Volume", "opt_volume.ddj", 248, 28);
        var slider = PcScrollBar.CreateNifSlider(box, Pictures + "opt_volume2.ddj", BoxScale)!;
        slider.SetRange(0, OptionSet.VolumeMax, 1, keepValue: false);
        AddSteps(box, step => slider.Value = (int)MathF.Round(slider.Value / (float)VolumeStep + step) * VolumeStep);
        slider.ValueChanged += value =>
        {
            set(ZyrOptions.Current, value);
            ZyrOptions.ApplyVolumes(ZyrOptions.Current);
            isChanged = true;
        };
        refresh.Add(() => slider.SetValueWithoutNotify(get(ZyrOptions.Current)));
    }

    /// <summary>A row whose parts keep their own widths.</summary>
    UiRect AddRow(float height)
    {
        var row = ZyrUi.Row(Root, height, 16);
        row.Owner.Get<HorizontalGroup>()!.StretchWidth = false;
        return row;
    }

    UiRect AddBox(string label, string name, string picture, float width, float height)
    {
        var row = AddRow(RowHeight);
        row.Owner.Name = label;
        Fix(ZyrUi.Label(row, label, 22, Alignment.MiddleLeft).Rect, LabelWidth, RowHeight);
        var box = Fix(ZyrUi.Rect(row, name), width * BoxScale, height * BoxScale);
        var ground = ZyrUiTextures.Get(Pictures + picture);
        box.Owner.Add<Picture>(shown => (shown.Texture, shown.Color) = (ground, ground == null ? ZyrUi.FieldColor : Vector4.One));
        return box;
    }

    static void AddSteps(UiRect box, Action<int> step)
    {
        foreach (var (name, side, direction) in new[] { ("Prev", 0, -1), ("Next", 1, 1) })
        {
            var end = ZyrUi.Anchor(ZyrUi.Rect(box, name), new(side, 0), new(side, 1), new(-side * StepWidth, 0), new((1 - side) * StepWidth, 0));
            end.Owner.Add<Picture>(static clear => clear.Color = default);
            end.Owner.Add<Button>(static button => button.Transition = Transition.None).Clicked += () => step(direction);
        }
    }

    static UiRect Fix(UiRect rect, float width, float height)
    {
        var element = rect.Owner.Get<LayoutElement>() ?? rect.Owner.Add<LayoutElement>();
        (element.MinWidth, element.PreferredWidth, element.MinHeight, element.PreferredHeight) = (width, width, height, height);
        // A slider lays its parts out before the row does.
        rect.SizeDelta = new(width, height);
        return rect;
    }
}
