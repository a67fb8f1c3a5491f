using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Stage.Game;

// What a resting mouse learns about the places around the attack button.
public sealed partial class Quickslots
{
    const uint Cream = 0xFFEFDAA4;

    TooltipLine[]? Explain(CombatPlace place, int number) => place switch
    {
        CombatPlace.NextTarget => ControlTip.Named("Next target", KeyOf(KeyAction.NextTarget)),
        CombatPlace.SkillPage => ControlTip.Named("More places for skills", KeyOf(KeyAction.MoreSkills)),
        CombatPlace.HideOthers => ControlTip.Named(ZyrCharacterSightFeature.HideObjectOn ? "Show others" : services.Text("UIIT_STT_USER_MOSTER_BLIND", "Hide others")!,
            KeyOf(KeyAction.HideObjects)),
        CombatPlace.Sleep => ControlTip.Named("Let the screen sleep", 0),
        CombatPlace.Skill => ExplainSkillPlace(number, OptionSet.FirstSkillKey + (uint)number),
        CombatPlace.Item => ExplainItemPlace(sets.RefAt(WeaponSetLayout.PotionSlot(number)), KeyOf(KeyAction.FirstItem + number)),
        CombatPlace.WeaponSet => ExplainSet(number, OptionSet.FirstWeaponSetKey + (uint)number),
        _ => null,
    };

    static uint KeyOf(KeyAction action) => ZyrOptions.Current.Keys[(int)action];

    TooltipLine[] ExplainSkillPlace(int place, uint key)
    {
        if (setSkills[place] is { } skill)
            return [.. ControlTip.Named(services.Text(skill.NameStrId, skill.CodeName)!, key), .. WhatItDoes(skill)];
        var action = sets.ActionAt(sets.Selected, ShownPage, place) & ActionIdBits;
        return ActionProtocol.OnQuickSlot(action) && services.ActionName?.Invoke(action) is { } name
            ? ControlTip.Named(name, key)
            : ControlTip.Named(HowToPutSkill(key), 0);
    }

    IEnumerable<TooltipLine> WhatItDoes(SkillInfo skill)
    {
        List<string> told = [services.Text(skill.TooltipStrId, "")!];
        SkillParams.ParamLines(skill.Params, skill.NameStrId, buff: false, key => services.Text(key, ""), told);
        return told.Where(static line => line.Length > 0).Select(static line => new TooltipLine(line, Cream));
    }

    TooltipLine[] ExplainItemPlace(uint item, uint key) => NameOf(item) is { } name
        ? [.. ControlTip.Named(name, key), .. data.GetObject(item) is { } row && ItemTooltip.Description(row, text => services.Text(text, "")) is { } told ? [new TooltipLine(told, Cream)] : Array.Empty<TooltipLine>()]
        : ControlTip.Named(HowToPutItem(key), 0);

    static string HowToPutSkill(uint key) => $"Drag a skill here, or click it among your skills and press {OptionSet.KeyName(key)}.";
    static string HowToPutItem(uint key) => $"Drag a potion here, or click it in your bag and press {OptionSet.KeyName(key)}.";

    /// <summary>Who plays with fingers has no key to press.</summary>
    void TellHow(string text)
    {
        if (ZyrPlatform.IsDesktop)
            services.Notice(text);
    }

    TooltipLine[] ExplainSet(int set, uint key)
    {
        var held = new[] { WeaponSetLayout.MainSlot(set), WeaponSetLayout.SecondSlot(set) }.Select(slot => NameOf(sets.RefAt(slot))).OfType<string>();
        return string.Join(", ", held) is { Length: > 0 } names
            ? ControlTip.Named(names, key)
            : ControlTip.Named($"Drag a weapon here, or click it in your bag and press {OptionSet.KeyName(key)}.", 0);
    }

    string? NameOf(uint refItemId) => refItemId == 0 ? null : data.DisplayName(data.GetObject(refItemId));
}
