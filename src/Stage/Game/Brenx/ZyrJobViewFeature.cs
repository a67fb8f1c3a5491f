using ZyrMobile.Stage.Game.Brenx;

namespace ZyrMobile.Stage.Game;

/// <summary>What a server wants to be seen of those in a job suit.</summary>
public sealed class ZyrJobViewFeature : WorldFeature
{
    public static bool On(ClientSettings? settings, string key) =>
        settings != null && (settings.GetInt(key, 0) == 1 || settings.GetBool(key, false));

    protected override void Attached()
    {
        Apply(World.ClientSettings);
        if (World.Player is not { Gone: false } me)
            return;
        // His own plate was written before anybody knew.
        me.SetNameText(JobSuitRules.NameLabel(me.Name, me.JobState));
        me.BrenxChanged();
    }

    protected override void Detached() => Apply(null);

    static void Apply(ClientSettings? settings)
    {
        BrenxPlate.GuildInJob = On(settings, "JOB_SHOW_GUILD");
        BrenxPlate.JobIconLeft = On(settings, "CLIENT_SWITCH_JOB_ICON_POSITION_TO_LEFT");
        JobSuitRules.HideNameMark = On(settings, "JOB_HIDE_NAME_ASTERISK");
    }
}
