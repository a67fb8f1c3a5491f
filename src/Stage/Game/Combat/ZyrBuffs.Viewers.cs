using System.Text;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Small icons of somebody's buffs, curses and states, for the windows of targets, party members and pets.
public sealed partial class ZyrBuffs
{
    const int MaxTips = 256;

    readonly Dictionary<uint, (string Text, bool AfterParameters)> tips = [];
    readonly List<HudRules.ViewerEntry> viewed = [], viewedUpper = [], viewedLower = [];
    readonly List<string> tipLines = [];

    /// <summary>Two rows of icons, for the windows of target and party.</summary>
    /// <param name="max">Icons in each row.</param>
    /// <param name="secondsOf">Time left by skill, where the caller knows it.</param>
    public void ViewerSlots(uint owner, List<BuffViewerSlotInfo> upper, List<BuffViewerSlotInfo> lower, int max, Func<uint, int>? secondsOf = null)
    {
        upper.Clear();
        lower.Clear();
        if (byOwner.TryGetValue(owner, out var its))
        {
            viewed.Clear();
            for (var i = 0; i < its.Count; i++)
                viewed.Add(new(its[i].Seq, its[i].Token, its[i].IsLower, i));
            HudRules.ViewerLists(viewed, viewedUpper, viewedLower, max);
            var decorations = DecoParamsOf(owner);
            foreach (var entry in viewedUpper)
                upper.Add(SlotOf(its[entry.Ref], Math.Max(0, Handlers.Ask(secondsOf, its[entry.Ref].Skill.Id, 0, "to tell how long a buff lasts")), decorations));
            foreach (var entry in viewedLower)
                lower.Add(SlotOf(its[entry.Ref], 0, decorations));
        }
        for (var left = StatesOf(owner); left != 0 && lower.Count < max; left &= left - 1)
            if ((left & (~left + 1)) is var bit && AbnormalStates.Icon(bit) is { } icon)
            {
                AbnormalStates.TooltipLines(new(bit, 0, 0, 0, 0), endless: true, 0, GameText, tipLines);
                lower.Add(new(icon, string.Join('\n', tipLines), Admitted: false));
            }
    }

    BuffViewerSlotInfo SlotOf(Active buff, int seconds, List<IReadOnlyList<int>> decorations)
    {
        var (skill, tip) = (buff.Skill, TipOf(buff.Skill));
        var tail = BuffViewerText.Tail(BuffTooltip.IsPseudoState(skill.Id), tip.AfterParameters, (uint)seconds, buff.TargetName, GameText);
        return new(IconFile.Of(skill.IconPath), tip.Text + tail, PetBuffViewerRules.Admitted(skill.Params, decorations));
    }

    /// <summary>What a skill's tip says at all times; kept, since windows ask again and again.</summary>
    (string Text, bool AfterParameters) TipOf(SkillInfo skill)
    {
        if (tips.TryGetValue(skill.Id, out var known))
            return known;
        if (tips.Count >= MaxTips)
            tips.Clear();
        var name = BuffTooltip.NameText(skill.NameStrId, GameText);
        if (BuffTooltip.IsPseudoState(skill.Id))
            return tips[skill.Id] = (BuffTooltip.ViewerPseudoStateText(name, Broken(skill.TooltipStrId)), false);
        var text = new StringBuilder(QuickPartyRules.ViewerBuffTitle(name, skill.NameStrId, skill.Level));
        if (Broken(skill.DescStrId) is { Length: > 0 } description)
            text.Append(description).Append("\n\n");
        tipLines.Clear();
        SkillParams.Lines(skill, SkillOf, ChainOf, buff: false, GameText, tipLines);
        text.AppendJoin('\n', tipLines);
        return tips[skill.Id] = (text.ToString(), tipLines.Count > 0);
    }
}
