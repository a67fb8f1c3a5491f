namespace ZyrMobile.Stage.Game.Macro;

/// <summary>What the bot's settings say of a skill.</summary>
sealed class MacroSkillTooltip(IMacroSkillsSource source)
{
    public const string AutoAttackText = "Auto Attack";

    readonly SkillTooltip tooltip = new(source.Text, source.Skill, slot => source.Inventory?.Get(slot)?.Ref?.Type);

    /// <returns>The same list each time, but for the plain attack.</returns>
    public IReadOnlyList<TooltipLine> Lines(SkillInfo skill)
    {
        if (MacroSkills.IsAutoAttack(skill))
            return [new(AutoAttackText, 0xFFFFFFFF, false)];
        var tree = source.Tree;
        var inTree = tree?.Get(skill.Id);
        var lines = tooltip.Write(skill, inTree, tree);
        if (tree != null && inTree != null && source.Me is { } me)
        {
            // Strength and intellect are not known here, and hold nobody back.
            var who = new SkillLearner(me.Skills.ToHashSet(), me.Masteries, int.MaxValue, int.MaxValue, me.SkillPoints);
            tree.CanLearn(inTree.GroupId, who, out var next);
            tooltip.WriteConditions(tree, inTree, next, tree.LearnedLevel(inTree.GroupId, who.Learned) > 0, who);
        }
        return lines;
    }
}
