using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What a resting mouse can ask about on the <see cref="CombatPanel"/>.</summary>
public enum CombatPlace
{
    NextTarget,
    SkillPage,
    HideOthers,
    Sleep,
    Skill,
    Item,
    WeaponSet,
}

// What a resting mouse learns about buttons and places.
public sealed partial class CombatPanel
{
    /// <summary>Tells what a place is; several of one kind have a number.</summary>
    public Func<CombatPlace, int, IReadOnlyList<TooltipLine>?>? Explain { get; set; }

    void ExplainPlaces()
    {
        Tell(target, CombatPlace.NextTarget, 0);
        Tell(page, CombatPlace.SkillPage, 0);
        Tell(hide.Rect, CombatPlace.HideOthers, 0);
        Tell(sleep.Rect, CombatPlace.Sleep, 0);
        for (var i = 0; i < skills.Length; i++)
            Tell(skills[i].Frame, CombatPlace.Skill, i);
        for (var i = 0; i < items.Length; i++)
            Tell(items[i].Rect, CombatPlace.Item, i);
        foreach (var (set, place) in (WeaponSets?.Places ?? []).Index())
            Tell(place, CombatPlace.WeaponSet, set);

        void Tell(UiRect control, CombatPlace place, int number) => ControlTip.Rest(control, () => Explain?.Invoke(place, number), scale);
    }
}
