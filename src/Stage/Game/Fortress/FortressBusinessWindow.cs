using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>When a fortress was last fought for, when it will be, and whether anybody has applied for that.</summary>
sealed class FortressBusinessWindow(WindowContext context, ZyrFortressFeature feature) : FortressWindowBase(context, feature, "Fortress business", 359, 340)
{
    const string Prefix = "GDR_FORTRESS_BUSINESS_";

    FortressAnswer told = new();

    protected override string LayoutFile => "iffortressbusiness.txt";
    protected override string Title => Context.Say("UIIT_PAG_FORT_MANAGER_WAR", "Fortress war");

    public void Show(FortressAnswer answer)
    {
        told = answer;
        Open();
    }

    protected override void Built(PcWindow window)
    {
        // These only tell something, also where they are fields to type in.
        foreach (var war in (string[])["PREWAR_EDIT", "NEXTWAR_EDIT"])
            window.Find<PcEdit>(Prefix + war)?.Interactable = false;
    }

    protected override void Redraw(PcWindow window)
    {
        window.SetText(Prefix + "PREWAR_EDIT", FortressText.Weekday(told.Time0, Context.Text));
        window.SetText(Prefix + "NEXTWAR_EDIT", FortressText.Weekday(told.Time1, Context.Text));
        if (told.Applied > 1)
            return;
        var (key, fallback, sign) = told.Applied != 0
            ? ("UIIT_STT_FORT_MANAGER_WAR_APPLYGUILD_EXIST", "A guild has applied for it.", "on")
            : ("UIIT_STT_FORT_MANAGER_WAR_APPLYGUILD_NONEXIST", "No guild has applied for it.", "off");
        PageKit.Set(window.Text(Prefix + "APPLY_GUILD_EXIST_OR_NOT"), Context.Say(key, fallback));
        CommunityUi.SetPicture(window[Prefix + "APPLY_ON_OFF"], $@"interface\guild\gil_application_{sign}.ddj");
    }
}
