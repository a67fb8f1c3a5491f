using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Game;

/// <summary>What tooltips say of a skill: what it costs and takes, what it does, and what the next level asks for.</summary>
/// <param name="worn">What a place of the equipment holds.</param>
sealed class SkillTooltip(Func<string, string?> text, Func<uint, SkillInfo?> skillOf, Func<int, TypeId?> worn)
{
    public const uint White = 0xFFFFFF, Cream = 0xEFDAA4, Red = 0xFF4A4A;

    const byte PassiveActivity = 0;

    readonly List<TooltipLine> lines = [];
    readonly List<string> texts = [];
    readonly List<(int Type, int Subtype)> items = [];
    readonly List<SkillTree.Condition> conditions = [];

    /// <param name="skill">The same in the tree, which not every skill has.</param>
    /// <returns>The same list each time.</returns>
    public List<TooltipLine> Write(SkillInfo? info, TreeSkill? skill, SkillTree? tree)
    {
        lines.Clear();
        var (name, code, level) = skill != null ? (skill.NameKey, skill.Code, (int)skill.Level) : (info?.NameStrId, info?.CodeName ?? "", info?.Level ?? 0);
        Line($"{Say(name, code)} {Say("UIIT_STT_LEVEL_LV", "Lv")} {level}", White, bold: true);
        Line("", White);
        Line(skill?.IsPassive ?? info?.Activity == PassiveActivity ? Say("PARAM_PASSIVE_SKILL", "Passive") : Say("PARAM_ACTIVE_SKILL", "Active"), Cream);
        texts.Clear();
        if (skill != null)
            SkillTree.HeaderLines(skill, text, texts);
        else if (info?.ConsumeMp > 0)
            texts.Add(GameTextFormat.Fill(Say("PARAM_REQ_MP", "Consumed MP: %d"), [info.ConsumeMp]));
        WriteTexts();

        if (info != null && SkillTree.RequiredItemsText(info.Params, text, items, out var essential) is { } wanted)
            Line(wanted, SkillTree.RequiredItemsWorn(items, essential, worn) ? Cream : Red);
        if (Say(skill != null ? skill.DescriptionKey : info?.DescStrId, "") is { Length: > 0 } description)
            Line(UiText.TextListBreaks(description), White);
        Line("", White);
        texts.Clear();
        SkillParams.Lines(info, skillOf, tree == null ? null : tree.ChainNext, buff: false, text, texts);
        WriteTexts();
        return lines;
    }

    /// <summary>Adds what learning the next level takes.</summary>
    /// <param name="isLearned">Some level of the skill is learned.</param>
    public void WriteConditions(SkillTree tree, TreeSkill skill, TreeSkill? next, bool isLearned, in SkillLearner who)
    {
        // Whoever doesn't have the mastery has other things to learn first.
        if (next == null || !isLearned && !who.Masteries.ContainsKey(skill.Mastery))
            return;
        if (isLearned)
        {
            Line("", White);
            Line("", White);
        }
        Line($"◈ {(isLearned ? Say("PARAM_CONDITION_OF_NEXT_LEVEL", "Next level condition") : Say("PARAM_CONDITION_OF_LEARN", "Acquisition condition"))}", White, bold: true);
        conditions.Clear();
        tree.Conditions(next, who, text, conditions);
        foreach (var condition in conditions)
            Line(condition.Text, condition.Met ? Cream : Red);
    }

    void WriteTexts()
    {
        foreach (var each in texts)
            Line(each, Cream);
        if (texts.Count > 0)
            Line("", Cream);
    }

    string Say(string? key, string fallback) => !string.IsNullOrEmpty(key) && text(key) is { Length: > 0 } found && found != key ? found : fallback;

    void Line(string said, uint rgb, bool bold = false) => PageTooltip.Line(lines, said, rgb, bold);
}
