namespace ZyrMobile.Stage.Game;

/// <summary>A bar that skills are used from: it knows and shows when they are ready again.</summary>
public interface ISkillSlots
{
    bool IsReady(SkillInfo skill);
    void StartCooldown(SkillInfo skill);

    /// <summary>Once a frame.</summary>
    void Tick();
}
