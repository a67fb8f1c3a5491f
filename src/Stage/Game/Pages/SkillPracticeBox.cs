using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Asks before skill points are spent on a skill or a mastery.</summary>
public sealed class SkillPracticeBox(PagesContext pages, WindowContext context) : FramedBox(context, "Skill practice box", 320, 330)
{
    protected override string LayoutFile => "ifskillpracticebox.txt";

    public void OpenSkill(TreeSkill? skill) => _ = pages;

    /// <param name="level">What the player has of it.</param>
    public void OpenMastery(MasteryInfo? mastery, int level) => _ = pages;

    /// <summary>The server answered: the next request may go.</summary>
    public void Unlock()
    {
    }

    protected override void Built(PcWindow window)
    {
    }
}
