using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The quick places on the bar.
public sealed partial class ZyrUnderBar
{
    const int TimerFont = 14;

    readonly List<Slot> slots = [];
    readonly SkillReadyTimes ready = new();
    UiRect? focus;
    Action<SkillInfo>? useSkill;

    /// <summary>The places' numbers in the layout.</summary>
    public static IReadOnlyList<int> SlotIds { get; } = [.. Enumerable.Range(40, HotkeyProtocol.BarKeys)];

    /// <summary>Puts an entry (kind and data) on a place; false when it doesn't belong there.</summary>
    public Func<int, byte, uint, bool>? PutOnKey { get; set; }
    public Action<int, int>? SwapSlots { get; set; }
    public Action<int>? ClearSlot { get; set; }

    /// <summary>Seconds that a skill cools down with others, and of how many.</summary>
    public Func<SkillInfo, (double Left, double Total)?>? SharedDelay { get; set; }

    public void SetSkills(IReadOnlyList<SkillInfo?> skills, Action<SkillInfo> use)
    {
        useSkill = use;
        ready.Prune(Clock.Real);
        for (var i = 0; i < slots.Count; i++)
        {
            var slot = slots[i];
            (slot.Skill, slot.Perform) = (i < skills.Count ? skills[i] : null, null);
            PcSlot.ShowCount(slot.Digits, -1, window.Scale);
            Show(slot.Icon, ZyrUiTextures.Get(IconFile.Of(slot.Skill?.IconPath)));
            slot.Timer.Show(0, 1);
        }
    }

    /// <summary>Shows something other than a skill on a place that has none.</summary>
    public void SetAction(int index, Texture? icon, Action action, int count)
    {
        if (index < 0 || index >= slots.Count || slots[index] is not { Skill: null } slot)
            return;
        slot.Perform = action;
        PcSlot.ShowCount(slot.Digits, count < 1 ? -1 : count, window.Scale);
        Show(slot.Icon, icon);
    }

    /// <summary>Shades a part of such a place.</summary>
    public void SetShade(int index, float fraction)
    {
        if (index >= 0 && index < slots.Count && slots[index] is { Skill: null } slot)
            slot.Timer.SetShade(fraction);
    }

    public bool SlotHasIcon(int index) => index >= 0 && index < slots.Count && slots[index].Icon.IsEnabled;

    /// <summary>Does what a tap on a place does.</summary>
    public void Press(int index)
    {
        if (index < 0 || index >= slots.Count)
            return;
        var slot = slots[index];
        // The last place has no frame.
        if (focus != null && slot.Index < SkillBar.SlotsOfPage)
        {
            focus.AnchoredPosition = HudKit.Snap(slot.Rect.AnchoredPosition + new Vector2(-4, 3) * window.Scale);
            focus.Owner.ActiveSelf = true;
        }
        HudKit.Guard(slot.Skill is { } skill ? () => useSkill?.Invoke(skill) : slot.Perform);
    }

    /// <summary>Gives a place to another panel.</summary>
    public UiRect? MoveSlot(int index, UiRect parent, float size)
    {
        if (index < 0 || index >= slots.Count)
            return null;
        focus?.Owner.ActiveSelf = false;
        focus = null;
        var slot = slots[index].Rect;
        slot.Owner.Attach(parent.Owner);
        return ZyrUi.Centered(slot, size, size);
    }

    /// <summary>Drops a carried icon.</summary>
    public void CancelDrag() => drag?.Cancel();

    public bool IsReady(SkillInfo skill) => SlotTimer.Of(skill, ready, SharedDelay, Clock.Real).Left <= 0;
    public void StartCooldown(SkillInfo skill) => ready.Start(skill, Clock.Real);

    public void Tick()
    {
        if (focus is { Owner.ActiveSelf: true } && PressedElsewhere())
            focus.Owner.ActiveSelf = false;
        foreach (var slot in slots)
            if (slot.Skill != null)
            {
                var (left, total) = SlotTimer.Of(slot.Skill, ready, SharedDelay, Clock.Real);
                slot.Timer.Show(left, total);
            }
    }

    public int KeyAt(Vector2 screen)
    {
        foreach (var slot in slots)
            if (slot.Rect.Owner is { Gone: false, IsActive: true } && slot.Rect.Contains(screen))
                return slot.Index;
        return -1;
    }

    public bool OverSlot(Vector2 screen) => KeyAt(screen) >= 0;
    public bool Drop(int key, byte kind, uint data) => key >= 0 && key < slots.Count && PutOnKey?.Invoke(key, kind, data) == true;

    void MakeSlots()
    {
        for (var i = 0; i < SlotIds.Count; i++)
            if (window.Find($"#{SlotIds[i]}") is { } rect)
                slots.Add(MakeSlot(rect, i, slots.Count));
        focus = window.Find(FocusFrame);
        if (focus == null)
            return;
        var pictures = new List<Graphic>();
        focus.Owner.CollectBelow(pictures, inactiveToo: true);
        foreach (var picture in pictures)
            picture.TakesTouches = false;
        focus.Owner.Index = int.MaxValue;
        focus.Owner.ActiveSelf = false;
    }

    Slot MakeSlot(UiRect rect, int index, int at)
    {
        var touched = rect.Owner.Get<Graphic>() ?? rect.Owner.Add<Picture>();
        (touched.Color, touched.TakesTouches) = (default, true);
        var button = rect.Owner.Get<Button>() ?? rect.Owner.Add<Button>();
        (button.Target, button.Transition) = (touched, Transition.None);
        button.Clicked += () => Press(at);
        var icon = ZyrUi.Fill(ZyrUi.Rect(rect, "Icon")).Owner.Add<Picture>(static icon => (icon.TakesTouches, icon.IsEnabled) = (false, false));
        var handle = IconDragHandle.On(rect)!;
        handle.Pick = (out Graphic? dimmed, out Texture? texture, out Area uv) => IconDragHandle.PickOf(icon, out dimmed, out texture, out uv);
        handle.Dropped = (_, screen) => Dropped(index, KeyAt(screen));
        var timer = new SlotTimer(rect, ZyrUi.FontSize(TimerFont, window.Scale));
        return new(rect, index, icon, timer, PcSlot.MakeDigits(rect, window.Scale));
    }

    void Dropped(int from, int over)
    {
        var drop = HotkeyProtocol.BarDrag(from, over);
        if (drop == BarDrop.Swap)
            SwapSlots?.Invoke(from, over);
        else if (drop == BarDrop.Clear)
            ClearSlot?.Invoke(from);
    }

    bool PressedElsewhere()
    {
        if (Input.Touches.IsEmpty)
            return Input.ButtonPressed(0) && !OverSlot(Input.Mouse);
        foreach (var touch in Input.Touches)
            if (touch.Phase == TouchPhase.Began && !OverSlot(touch.Position))
                return true;
        return false;
    }

    static void Show(Picture picture, Texture? icon) => (picture.Texture, picture.Part, picture.IsEnabled) = (icon, Area.One, icon != null);

    sealed record Slot(UiRect Rect, int Index, Picture Icon, SlotTimer Timer, Picture[] Digits)
    {
        public SkillInfo? Skill { get; set; }
        public Action? Perform { get; set; }
    }
}
