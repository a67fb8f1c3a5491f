using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Asks before skill points are spent on a skill or a mastery.</summary>
public sealed class SkillPracticeBox(PagesContext pages, WindowContext context) : FramedBox(context, "Skill practice box", 320, 330)
{
    const string Prefix = "GDR_SKLPB_";

    static readonly string[] ofSkills = ["SLOTDECO", "SLOT", "SKILLNAME", "SKILLLEV", "SKILLLEV_LV"], ofMasteries = ["MNDECO", "MASTERYNAME"];
    static readonly Vector4 textGround = new(15 / 255f, 15 / 255f, 15 / 255f, 1);

    readonly AwaitedAnswer answer = new();
    PcItemBox? shortBox;
    Picture? icon;
    PcTextList? description;
    bool isMastery;
    uint id, cost;

    protected override bool Asks => true;
    protected override string LayoutFile => "ifskillpracticebox.txt";

    /// <param name="skill">The level to learn.</param>
    public void OpenSkill(TreeSkill? skill)
    {
        if (skill == null || answer.IsPending)
            return;
        var name = pages.Text(skill.NameKey, skill.Code);
        (isMastery, id, cost) = (false, skill.Id, skill.Sp);
        Ask(pages.Text("UIIT_STT_CIRCULATION_PRACTICE_SKILL_WND", "Skill Window"), pages.Text(skill.StudyKey, pages.Text(skill.DescriptionKey, "")),
            skill.Level == 1 ? Learn(name) : PageKit.Printf(pages.Text("UIIT_STT_SKILL_REINFORCEMENT_MSG", "[%s] Lv %d"), name, skill.Level));
        PageKit.Show(icon, IconFile.Of(skill.Icon));
        Window?.SetText(Prefix + "SKILLNAME", name);
        Window?.SetText(Prefix + "SKILLLEV", skill.Level.ToString(CultureInfo.InvariantCulture));
    }

    /// <param name="level">What the player has of it.</param>
    public void OpenMastery(MasteryInfo? mastery, int level)
    {
        if (mastery == null || answer.IsPending)
            return;
        var name = pages.Text(mastery.NameKey, $"#{mastery.Id}");
        (isMastery, id, cost) = (true, mastery.Id, pages.Levels.MasteryCost(level) ?? 0);
        Ask(pages.Text("UIIT_STT_CIRCULATION_PRACTICE_MASTERY_WND", "Mastery Window"), pages.Text(mastery.DescriptionKey, ""), Learn(name));
        Window?.SetText(Prefix + "MASTERYNAME", name);
    }

    /// <summary>The server answered: the next request may go.</summary>
    public void Unlock() => answer.Answered();

    public override void Dispose()
    {
        shortBox?.Dispose();
        base.Dispose();
    }

    protected override void Built(PcWindow window)
    {
        icon = PageKit.Picture(window[Prefix + "SLOT"] ?? window.Root, "Icon");
        window.Use(Prefix + "BTN_PRACTICE", Confirm);
        window.Use(Prefix + "BTN_CANCEL", Close);
        // The description is a list of its own over the layout's field, since it may be longer.
        window.Find<PcEdit>(Prefix + "DESCRIPTION")?.Interactable = false;
        if (window.Find(Prefix + "FILL_COLOR") is { } ground)
        {
            var fill = ground.Owner.Get<Picture>() ?? ground.Owner.Add<Picture>();
            (fill.Texture, fill.Color, fill.TakesTouches) = (null, textGround, false);
        }
        description = PcLayoutBuilder.AddTextList(window.Root, "Description text", 32, 108, 263, 101, window.Scale, Alignment.UpperLeft, lineHeight: 15);
    }

    string Learn(string name) => PageKit.Printf(pages.Text("UIIT_STT_SKILL_LEARN", "Learn [%s]skill."), name);

    void Ask(string title, string explained, string next)
    {
        Open();
        if (Window is not { } window)
            return;
        window.SetText("Title", title);
        foreach (var control in ofSkills)
            window.Find(Prefix + control)?.Owner.ActiveSelf = !isMastery;
        foreach (var control in ofMasteries)
            window.Find(Prefix + control)?.Owner.ActiveSelf = isMastery;
        description?.SetText(explained, Vector4.One);
        window.SetText(Prefix + "NEXTSTATEMSG", next);
        window.SetText(Prefix + "NEEDSP_AMOUNT", cost.ToString(CultureInfo.InvariantCulture));
    }

    void Confirm()
    {
        if (pages.Me is not { } me || id == 0 || answer.IsPending)
            return;
        if (SkillPointShortBox.Short(me.SkillPoints, cost))
            TellShort();
        else
        {
            pages.Send(isMastery ? SkillLearnProtocol.RaiseMastery(id) : SkillLearnProtocol.LearnSkill(id));
            answer.Asked();
        }
        Close();
    }

    void TellShort()
    {
        shortBox ??= new(Context);
        if (shortBox.IsOpen)
            return;
        var text = new BoxLine(shortBox.Text(SkillPointShortBox.TextKey, SkillPointShortBox.TextFallback),
            SkillPointShortBox.TextX, SkillPointShortBox.TextY, SkillPointShortBox.TextWidth, SkillPointShortBox.TextHeight, (int)Alignment.UpperCenter, Vector4.One);
        shortBox.Show(SkillPointShortBox.Box, shortBox.Text(SkillPointShortBox.TitleKey, SkillPointShortBox.TitleFallback), SkillPointShortBox.Width, SkillPointShortBox.Height,
            SkillPointShortBox.FromCentreX, SkillPointShortBox.FromCentreY, [text], SkillPointShortBox.Buttons, null, null);
    }
}
