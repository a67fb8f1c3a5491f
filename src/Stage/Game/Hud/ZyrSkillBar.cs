using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Stage.Game;

/// <summary>A plain row of skills for a HUD without a combat panel.</summary>
public sealed class ZyrSkillBar : ISkillSlots
{
    public static ZyrSkillBar? Build(UiRect parent, IReadOnlyList<SkillInfo> skills, GameData data, Action<SkillInfo> use) => null;

    public bool IsReady(SkillInfo skill) => true;
    public void StartCooldown(SkillInfo skill) { }
    public void Tick() { }
}
