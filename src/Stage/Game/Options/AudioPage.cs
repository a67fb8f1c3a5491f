using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>Volumes; each change is heard at once.</summary>
sealed class AudioPage : OptionPage
{
    readonly (PcScrollBar? Volume, PcCheck? Off) music, effects, environment;

    public AudioPage(OptionWindow window, UiRect root) : base(window, root)
    {
        music = Row(250, value => Edited.MusicVolume = value, off => Edited.MusicOff = off);
        effects = Row(259, value => Edited.EffectVolume = value, off => Edited.EffectOff = off);
        environment = Row(264, value => Edited.EnvironmentVolume = value, off => Edited.EnvironmentOff = off);
    }

    public override void Copy(OptionSet from, OptionSet to)
    {
        (to.MusicVolume, to.EffectVolume, to.EnvironmentVolume) = (from.MusicVolume, from.EffectVolume, from.EnvironmentVolume);
        (to.MusicOff, to.EffectOff, to.EnvironmentOff) = (from.MusicOff, from.EffectOff, from.EnvironmentOff);
    }

    public override void Default()
    {
        Edited.ResetAudio();
        ZyrOptions.ApplyVolumes(Edited);
    }

    protected override void Show()
    {
        Set(music, Edited.MusicVolume, Edited.MusicOff);
        Set(effects, Edited.EffectVolume, Edited.EffectOff);
        Set(environment, Edited.EnvironmentVolume, Edited.EnvironmentOff);

        static void Set((PcScrollBar? Volume, PcCheck? Off) row, int volume, bool off)
        {
            row.Volume?.SetValueWithoutNotify(volume);
            row.Off?.SetWithoutNotify(off);
        }
    }

    (PcScrollBar?, PcCheck?) Row(int id, Action<int> volume, Action<bool> off)
    {
        return (Slider(CommunityUi.Control(Part(id), 258), value => Hear(() => volume(value))), Check(CommunityUi.Control(Part(id), 254), on => Hear(() => off(on))));

        void Hear(Action change)
        {
            change();
            ZyrOptions.ApplyVolumes(Edited);
        }
    }
}
