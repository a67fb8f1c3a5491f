namespace ZyrMobile.Stage.Game.Macro;

// What the bot tells the player, and how often. Of single skills that are left alone it speaks in ZyrMacroFeature.Skills.
public sealed partial class ZyrMacroFeature
{
    const uint NoticeColour = 0xEFD25F25, ErrorColour = 0xEFFF1100, SettingColour = 0xFFDBC99B;
    const string Prefix = "[Macro Bot] ";
    const string StartedLine = "Auto Hunt Started Successfully", StoppedLine = "Auto Hunt Stopped Successfully";
    const string LoadingLine = "Macro settings are still loading", LoadFailedLine = "Could not load macro settings";
    const string NoMpLine = "No enough MP for using skills, trying another skill";
    const string RemoveIt = "Remove it from the macro.";
    const string NoWeaponLine = "Cannot find the weapon.", NoShieldLine = "Cannot find the shield.";
    const string AttackWeaponLine = "No weapon matched for attacking , switching", BuffWeaponLine = "No weapon matched for buffing , switching",
        PartyBuffWeaponLine = "No weapon matched for party buffing , switching";
    const string RevivingLine = "A party member is dead, reviving";
    static readonly string unreachableLine = $"The monster cannot be reached, it is left for {MacroTargetWatch.SkipSeconds} seconds";

    /// <summary>The same warning comes at most once in so many seconds.</summary>
    const float MessageEvery = 5;
    const int MostLines = 64;

    readonly MacroTimes<string> saidUntil = new(MostLines);

    /// <summary>A line of the bot among the system messages.</summary>
    public void Line(string text, uint argb) => World.SystemLine(Prefix + text, argb);

    /// <summary>A warning that would come with every step.</summary>
    void LineEvery(string text)
    {
        if (MaySay(text))
            Line(text, ErrorColour);
    }

    bool MaySay(string text)
    {
        if (saidUntil.Ahead(text, Now))
            return false;
        saidUntil.Set(text, Now + MessageEvery);
        return true;
    }

    void SettingLine(string key, string fallback)
    {
        if (World.Text(key, fallback) is { Length: > 0 } text && text != key)
            World.SystemLine(text, SettingColour);
    }
}
