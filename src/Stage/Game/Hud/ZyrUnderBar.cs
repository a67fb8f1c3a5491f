using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Stage.Game;

/// <summary>The bar at the screen's lower edge: experience, quick places and the menu.</summary>
public sealed partial class ZyrUnderBar : ISkillSlots, IIconDropTarget
{
    public static ZyrUnderBar? Build(UiRect parent, Func<string, string?> text, float scale) => null;

    /// <summary>0 while the bar is hidden.</summary>
    public float Height { get; private set; }

    /// <summary>The page of quick places that shows.</summary>
    public int Page { get; private set; }

    /// <param name="control">A "#" and the number of a button in the layout.</param>
    public void OnClick(string control, Action action) { }

    /// <summary>Does what a click on that button does.</summary>
    public void Click(string control) { }

    /// <param name="fraction">Of the way to the next level.</param>
    public void SetExperience(int level, double fraction, uint skillExp, uint skillPoints) { }
    public void SetStallNetworkRow(bool on) { }
    public void SetAcademyRows(bool shown) { }

    public void MoveMenu(UiRect parent, float x, float y) { }
    public void UsePhoneMenu() { }
    public void Hide() { }

    /// <summary>Drops a carried icon.</summary>
    public void CancelDrag() { }

    public bool IsReady(SkillInfo skill) => true;
    public void StartCooldown(SkillInfo skill) { }
    public void Tick() { }

    public int KeyAt(Vector2 screen) => -1;
    public bool Drop(int key, byte kind, uint data) => false;
}
