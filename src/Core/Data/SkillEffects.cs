using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>How skills look when they are used.</summary>
public sealed partial class SkillEffects
{
    public static SkillEffects Load(GameFileSystem? fs) => new();

    /// <summary>Links every skill to its effects, once both tables are loaded.</summary>
    public void IndexSkills(SkillTable? skills)
    {
    }
}
