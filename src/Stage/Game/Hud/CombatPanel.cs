using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The places for eight skills and four items around the attack button, with the weapon sets above.</summary>
public sealed class CombatPanel : ISkillSlots, IIconDropTarget, IIconHoverTarget
{
    CombatPanel(UiRect root) => Root = root;

    public static CombatPanel? Build(UiRect hud, float scale) => new(ZyrUi.Rect(hud, "CombatPanel"));

    public UiRect Root { get; }
    public WeaponSetBar? WeaponSets { get; private set; }

    /// <summary>Upper edge of the panel and of its sleep button, in canvas units from the screen's bottom.</summary>
    public float Top { get; private set; }
    public float SleepTop { get; private set; }

    public Action? SwitchTarget { get; set; }
    public Action? NextPage { get; set; }
    public Action? MacroToggled { get; set; }
    public Action? MacroSettingsTapped { get; set; }
    public Action? HideObjectToggled { get; set; }
    public Action? SleepTapped { get; set; }

    // These get the number of a place.
    public Action<int>? UseItem { get; set; }
    public Action<int>? ClearItem { get; set; }
    public Action<int>? UseAction { get; set; }
    public Action<int>? ClearSkill { get; set; }
    public Action<int, int>? SwapItems { get; set; }
    public Action<int, int>? SwapSkills { get; set; }

    /// <summary>An action's place is held; false when holding it means nothing.</summary>
    public Func<int, bool>? ActionHeld { get; set; }

    /// <summary>Place and bag slot.</summary>
    public Func<int, byte, bool>? ItemDropped { get; set; }

    /// <summary>Place, kind and data of an entry.</summary>
    public Func<int, byte, uint, bool>? SkillDropped { get; set; }

    /// <summary>Weapon set, whether onto its second hand, kind and data of an entry.</summary>
    public Func<int, bool, byte, uint, bool>? WeaponDropped { get; set; }

    public void SetSkills(IReadOnlyList<SkillInfo?> skills, Action<SkillInfo> use) { }
    public void SetPage(int page) { }

    /// <param name="sweep">Part of its cool-down that is left.</param>
    public void ShowAction(int index, uint actionId, Texture? icon, float sweep) { }
    public void ShowItem(int index, Texture? icon, int count, RefObject? item) { }
    public void SetMacro(bool shown, bool on) { }
    public void SetHideObject(bool on) { }

    /// <summary>Does what a tap on a skill's place does.</summary>
    public void PressSkill(int index) { }

    /// <summary>Has the marks of locked items decided anew.</summary>
    public void ResetBadgeLocks() { }

    /// <param name="unit">Canvas units of one unit of the big controls.</param>
    public void Resize(float unit) { }

    public bool IsReady(SkillInfo skill) => true;
    public void StartCooldown(SkillInfo skill) { }
    public void Tick() { }

    public int KeyAt(Vector2 screen) => -1;
    public bool Drop(int key, byte kind, uint data) => false;
    public bool Hover(Vector2 screen, byte kind, uint data) => false;
    public void HoverEnd() { }
}
