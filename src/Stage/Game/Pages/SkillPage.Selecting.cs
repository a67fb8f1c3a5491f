namespace ZyrMobile.Stage.Game;

// Choosing a skill. What its tooltip says stands in SkillTooltip.
public sealed partial class SkillPage
{
    SkillTooltip? texts;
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
        if (tooltip != null && Describe(slot) is { } tip)
            tooltip.Open(page.Root, tip, null, null, () =>
            {
                if (selected == slot)
                    Select(null);
            }, slot.Icon?.Rect ?? slot.Window.Root);
    }

    List<TooltipLine>? Describe(SlotView slot)
    {
        if (context is not { Me: not null, Tree: { } tree })
            return null;
        var level = tree.LearnedLevel(slot.Chain, learnedIds);
        if (tree.Level(slot.Chain, Math.Max(1, level)) is not { } skill)
            return null;
        tree.CanLearn(slot.Chain, Learner, out var next);
        texts ??= new(windows.Text, SkillOf, place => context.World?.Inventory?.Get((byte)place)?.Ref?.Type);
        var tip = texts.Write(SkillOf(skill.Id), skill, tree);
        texts.WriteConditions(tree, skill, next, level > 0, Learner);
        return tip;
    }
}
