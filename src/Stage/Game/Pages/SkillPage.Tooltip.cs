using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The chosen skill, and what its tooltip says.
public sealed partial class SkillPage
{
    const uint White = 0xFFFFFF, Cream = 0xEFDAA4, Red = 0xFF4A4A;

    readonly List<TooltipLine> tip = [];
    readonly List<string> texts = [];
    readonly List<(int Type, int Subtype)> items = [];
    readonly List<SkillTree.Condition> conditions = [];
    SlotView? selected;

    void Select(SlotView? slot)
    {
        if (selected is { } before)
            PageKit.Glow(before.Glow, false);
        selected = slot;
        if (slot == null)
        {
            tooltip?.Close();
            return;
        }
        PageKit.Glow(slot.Glow, true);
        OpenTooltip(slot);
    }

    void OpenTooltip(SlotView slot)
    {
        if (context is not { Me: not null, Tree: { } tree } || tooltip == null)
            return;
        var level = tree.LearnedLevel(slot.Chain, learnedIds);
        if (tree.Level(slot.Chain, Math.Max(1, level)) is not { } skill)
            return;
        tree.CanLearn(slot.Chain, Learner, out var next);
        WriteTip(tree, skill, level > 0, next);
        tooltip.Open(page.Root, tip, null, null, () =>
        {
            if (selected == slot)
                Select(null);
        }, slot.Icon?.Rect ?? slot.Window.Root);
    }

    void WriteTip(SkillTree tree, TreeSkill skill, bool isLearned, TreeSkill? next)
    {
        tip.Clear();
        Line($"{context.Text(skill.NameKey, skill.Code)} {context.Text("UIIT_STT_LEVEL_LV", "Lv")} {skill.Level}", White, bold: true);
        Line("", White);
        Line(skill.IsPassive ? context.Text("PARAM_PASSIVE_SKILL", "Passive") : context.Text("PARAM_ACTIVE_SKILL", "Active"), Cream);
        texts.Clear();
        SkillTree.HeaderLines(skill, windows.Text, texts);
        Texts();

        var info = SkillOf(skill.Id);
        if (info != null && SkillTree.RequiredItemsText(info.Params, windows.Text, items, out var essential) is { } wanted)
            Line(wanted, SkillTree.RequiredItemsWorn(items, essential, EquippedType) ? Cream : Red);
        if (context.Text(skill.DescriptionKey, "") is { Length: > 0 } description)
            Line(UiText.TextListBreaks(description), White);
        Line("", White);
        texts.Clear();
        SkillParams.Lines(info, SkillOf, tree.ChainNext, buff: false, windows.Text, texts);
        Texts();
        WriteConditions(tree, skill, isLearned, next);

        void Texts()
        {
            foreach (var text in texts)
                Line(text, Cream);
            if (texts.Count > 0)
                Line("", Cream);
        }
    }

    void WriteConditions(SkillTree tree, TreeSkill skill, bool isLearned, TreeSkill? next)
    {
        // Whoever doesn't have the mastery has other things to learn first.
        if (next == null || !isLearned && !context.Me!.Masteries.ContainsKey(skill.Mastery))
            return;
        if (isLearned)
        {
            Line("", White);
            Line("", White);
        }
        Line($"◈ {(isLearned ? context.Text("PARAM_CONDITION_OF_NEXT_LEVEL", "Next level condition") : context.Text("PARAM_CONDITION_OF_LEARN", "Acquisition condition"))}", White, bold: true);
        conditions.Clear();
        tree.Conditions(next, Learner, windows.Text, conditions);
        foreach (var condition in conditions)
            Line(condition.Text, condition.Met ? Cream : Red);
    }

    void Line(string text, uint rgb, bool bold = false) => PageTooltip.Line(tip, text, rgb, bold);

    TypeId? EquippedType(int slot) => context.World?.Inventory?.Get((byte)slot)?.Ref?.Type;
}
