using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>A skill's icon that can be tapped and dragged.</summary>
sealed class MacroSkillIcon
{
    public const int Side = 32;

    readonly Picture icon;
    readonly Picture[] glow;
    readonly PcCoolTime? coolTime;

    /// <param name="tapped">Only told while it shows a skill, as is <paramref name="dropped"/>.</param>
    /// <param name="dropped">Gets the point of the screen; null for one that can't be dragged.</param>
    public MacroSkillIcon(UiRect rect, Action<MacroSkillIcon> tapped, Action<MacroSkillIcon, Vector2>? dropped, Action began, bool inList)
    {
        Rect = rect;
        icon = PageKit.Picture(rect, "Icon");
        glow = PageKit.SelectGlow(rect);
        coolTime = PcCoolTime.Over(icon.Rect, CoolTimeLook.Pc);
        var tap = PageKit.Tap(rect, () =>
        {
            if (Skill != null)
                tapped(this);
        });
        if (dropped == null || IconDragHandle.On((UiRect)tap.Transform) is not { } handle)
            return;
        handle.Pick = (out Graphic? dimmed, out Engine.Drawing.Texture? texture, out Area uv) => IconDragHandle.PickOf(icon, out dimmed, out texture, out uv) && Skill != null;
        (handle.ScrollsList, handle.Began, handle.Dropped) = (inList, began, (_, screen) => dropped(this, screen));
    }

    public UiRect Rect { get; }
    public SkillInfo? Skill { get; private set; }

    public void Show(SkillInfo? skill, float alpha = 1)
    {
        Skill = skill;
        PageKit.Show(icon, MacroSkills.IsAutoAttack(skill) ? MacroSkills.AutoAttackIcon : IconFile.Of(skill?.IconPath));
        icon.Color = new(1, 1, 1, alpha);
        if (skill == null)
            coolTime?.Hide();
    }

    public void Glow(bool on) => PageKit.Glow(glow, on);

    public void ShowCoolTime(SkillCoolTimes coolTimes, Func<uint, SkillInfo?> skills)
    {
        if (Skill != null)
            ZyrAvatarSkillWindow.ShowSkillDelay(coolTime, coolTimes, Skill, skills);
    }
}

/// <summary>Skills in rows of eight, as many as there are.</summary>
sealed class MacroSkillGrid(MacroScrollList list, MacroUi ui, Func<UiRect, MacroSkillIcon> make)
{
    const int Step = 36;

    readonly List<UiRect> rows = [];
    readonly List<MacroSkillIcon> icons = [];

    public MacroScrollList List => list;
    public IReadOnlyList<MacroSkillIcon> Icons => icons;

    /// <summary>Cheap to call every frame.</summary>
    public void ShowCoolTimes(SkillCoolTimes coolTimes, Func<uint, SkillInfo?> skills)
    {
        foreach (var icon in icons)
            icon.ShowCoolTime(coolTimes, skills);
    }

    /// <param name="alpha">How much of each shows.</param>
    public void Show(IReadOnlyList<SkillInfo?> skills, Func<SkillInfo, float>? alpha = null)
    {
        while (icons.Count < skills.Count)
        {
            var (row, column) = (icons.Count / MacroSkills.SlotsPerRow, icons.Count % MacroSkills.SlotsPerRow);
            if (row == rows.Count)
                rows.Add(ui.In(list.Area).Part($"Row {row}", 0, 0, MacroSkills.SlotsPerRow * Step - (Step - MacroSkillIcon.Side), MacroSkillIcon.Side).Root);
            icons.Add(make(ui.In(rows[row]).Part($"{list.Area.Owner.Name} {icons.Count}", column * Step, 0, MacroSkillIcon.Side, MacroSkillIcon.Side).Root));
        }
        for (var i = 0; i < icons.Count; i++)
        {
            var skill = i < skills.Count ? skills[i] : null;
            icons[i].Show(skill, skill != null && alpha != null ? alpha(skill) : 1);
        }
        list.Set(rows.Take((skills.Count + MacroSkills.SlotsPerRow - 1) / MacroSkills.SlotsPerRow));
    }
}
