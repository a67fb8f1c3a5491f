using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>Picture, camera and language.</summary>
sealed class VideoPage : OptionPage
{
    const string ProfileTab = @"interface\option\opt_video_tab_long01_off.ddj", SliderPicture = @"interface\option\opt_volume2.ddj";
    const int RenderScaleEntry = -1;

    /// <summary>Places in a video profile in the order of the list; 0 is the preset. The detail of water is kept in the file without any effect.</summary>
    static readonly int[] entries = [0, RenderScaleEntry, 2, 1, 4, 6, 7, 8, 9, 10, 11, 12, 13, 15];

    readonly PcCombo? language, brightness, limit;
    readonly PcScrollBar? sensitivity;
    readonly PcCheck?[] views;
    readonly UiRect?[] profiles;
    readonly OptionRows rows;
    readonly PcCombo?[] choices;
    int[] limits = [];

    public VideoPage(OptionWindow window, UiRect root) : base(window, root)
    {
        language = Combo(CommunityUi.Control(Part(14), 15), value => Edited.Language = TextLanguage.Choices[Math.Clamp(value, 0, TextLanguage.Choices.Count - 1)]);
        language?.SetItems(TextLanguage.ChoiceNames);
        if (language != null)
            language.VisibleRows = TextLanguage.ChoiceNames.Count;
        Label(Part(162), "Language", Alignment.MiddleCenter);
        for (var unused = 201; unused <= 204; unused++)
            CommunityUi.Show(CommunityUi.FindChild(Root, unused), false);

        Label(Part(200), "Camera Sensitivity");
        if (Part(199) is { } strip)
        {
            var place = PcLayoutBuilder.Place(strip, "Sensitivity", 163, 4, 490, 24, Scale);
            PcScrollBar.CreateNifSlider(place, SliderPicture, Scale);
            sensitivity = Slider(place, value => Edited.CameraSensitivity = (byte)Math.Clamp(value, 0, OptionSet.SensitivityMax));
        }
        brightness = Combo(CommunityUi.Control(Part(462), 15), value => Edited.Current.Brightness = (byte)Math.Clamp(value, 0, OptionSet.BrightnessKeys.Count - 1));
        brightness?.SetItems(Window.Texts(OptionSet.BrightnessKeys));
        views = [View(207, 0), View(208, 1), View(209, 2)];
        profiles = Tabs(profile =>
        {
            Edited.Profile = (byte)profile;
            Fill();
        }, 24, 25);

        rows = new(Root, "CNIFVideoOptionSlot", Part(465), Fill);
        choices = new PcCombo?[rows.Slots.Count];
        for (var i = 0; i < choices.Length; i++)
        {
            var slot = i;
            choices[i] = Combo(CommunityUi.Control(rows.Slots[i], 217), value => Choose(rows.EntryOf(slot), value));
        }
        limit = MakeLimit();
    }

    public override void Reset() => rows.Reset();

    public override void Copy(OptionSet from, OptionSet to)
    {
        (to.Profile, to.Windowed, to.CameraView, to.CameraSensitivity) = (from.Profile, from.Windowed, from.CameraView, from.CameraSensitivity);
        (to.RenderQuality, to.FrameRate, to.FpsLimit, to.Language) = (from.RenderQuality, from.FrameRate, from.FpsLimit, from.Language);
        for (var i = 0; i < OptionSet.Profiles; i++)
            to.Video[i].CopyFrom(from.Video[i]);
    }

    public override void Default()
    {
        Edited.ResetShownVideo();
        Window.TryView(Edited.CameraView);
    }

    protected override void Show()
    {
        language?.SetSelectedWithoutNotify(TextLanguage.ChoiceIndex(Edited.Language));
        sensitivity?.SetValueWithoutNotify(Edited.CameraSensitivity);
        brightness?.SetSelectedWithoutNotify(Edited.Current.Brightness);
        for (var i = 0; i < views.Length; i++)
            views[i]?.SetWithoutNotify(i == Edited.CameraView);
        ShowTab(profiles, Edited.Profile, ProfileTab);

        limits = OptionSet.FpsChoices(ZyrSettings.DisplayHz);
        limit?.SetItems(limits.Select(static each => each == 0 ? "Max" : $"{each}"));
        limit?.SetSelectedWithoutNotify(Array.IndexOf(limits, Edited.FpsLimit) is >= 0 and var at ? at : limits.Length - 1);

        rows.Fit(entries.Length);
        for (var i = 0; i < choices.Length; i++)
            if (rows.EntryOf(i) is var entry && entry < entries.Length)
                ShowChoice(rows.Slots[i], choices[i], entries[entry]);
    }

    void ShowChoice(UiRect row, PcCombo? choice, int slot)
    {
        var (name, texts, chosen) = slot == RenderScaleEntry
            ? ("Render Scale", ZyrSettings.QualityNames.Select(static (_, quality) => $"{MathF.Round(ZyrSettings.RenderScale(quality) * 100)}%"), Edited.RenderQuality)
            : (Window.Text(OptionSet.VideoSlotKeys[slot]), Window.Texts(OptionSet.VideoSlotChoices[slot]), slot == 0 ? Edited.Current.Quality : Edited.Current.Values[slot]);
        Label(CommunityUi.Control(row, 216), name);
        choice?.SetItems(texts);
        choice?.SetSelectedWithoutNotify(Math.Min(chosen, choice.Count - 1));
    }

    void Choose(int entry, int value)
    {
        if (entry >= entries.Length || value < 0)
            return;
        var (slot, profile) = (entries[entry], Edited.Current);
        if (slot == RenderScaleEntry)
            Edited.RenderQuality = (byte)Math.Min(value, ZyrSettings.QualityNames.Count - 1);
        else if (value >= OptionSet.ChoiceCount(slot))
            return;
        else if (slot == 0)
            OptionSet.ApplyPreset(profile, value);
        else
            (profile.Values[slot], profile.UserValues[slot], profile.Quality) = ((byte)value, (byte)value, VideoProfile.UserPreset);
        Fill();
    }

    PcCheck? View(int id, byte view) => Check(Part(id), _ =>
    {
        Edited.CameraView = view;
        Fill();
    });

    /// <summary>The list of frame rates, for which layouts have no place: it stands between the profiles and the end of the rows below.</summary>
    PcCombo? MakeLimit()
    {
        const float gap = 8;
        if (profiles[1] is not { } tab || choices is not [_, { } beside, ..])
            return null;
        // In desktop pixels of the page.
        var (right, top, height) = ((tab.AnchoredPosition.X + tab.Size.X) / Scale, -tab.AnchoredPosition.Y / Scale, tab.Size.Y / Scale);
        var column = (UiRect)beside.Transform;
        var end = (rows.Slots[1].AnchoredPosition.X + column.AnchoredPosition.X + column.Size.X) / Scale;
        if (Part(465) is { } bar)
            end = Math.Max(end, (bar.AnchoredPosition.X + bar.Size.X) / Scale);
        var label = PcLayoutBuilder.AddText(Root, "FPS Limit", right + gap, top, end - right, height, Alignment.MiddleLeft, System.Numerics.Vector4.One, Scale);
        var begin = right + gap * 2 + label.PreferredSize.X / Scale;
        var own = column.Size.Y / Scale;
        if (end - begin <= own)
        {
            label.Owner.Destroy();
            return null;
        }
        var place = PcLayoutBuilder.Place(Root, "FPS Limit", begin, top + (height - own) / 2, end - begin, own, Scale);
        PcCombo.Create(place, System.Numerics.Vector4.One, Scale);
        return Combo(place, value => Edited.FpsLimit = (byte)limits[Math.Clamp(value, 0, limits.Length - 1)]);
    }
}
