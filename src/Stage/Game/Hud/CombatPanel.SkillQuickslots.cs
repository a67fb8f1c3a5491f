using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The eight places for skills and actions.
public sealed partial class CombatPanel
{
    const int SkillCount = WeaponSetLayout.PageSkills;
    const int LongestDelayMs = 86_400_000, LargestLink = 99_999;

    /// <summary>How often the number of a skill's links is counted, in seconds.</summary>
    const double LinkSeconds = 1;

    static readonly string[] digitPictures = [.. Enumerable.Range(0, 10).Select(static digit => $@"interface\item_number\item_number_{digit}.ddj")];

    readonly SkillSlot[] skills = new SkillSlot[SkillCount];
    readonly SkillReadyTimes ready = new();
    Action<SkillInfo>? useSkill;

    public void SetSkills(IReadOnlyList<SkillInfo?> shown, Action<SkillInfo> use)
    {
        useSkill = use;
        ready.Prune(Clock.Real);
        for (var i = 0; i < skills.Length; i++)
        {
            var slot = skills[i];
            (slot.Skill, slot.Action) = (i < shown.Count ? shown[i] : null, 0);
            slot.CoolTime?.Hide();
            ShowIcon(slot.Icon, slot.Plus, ZyrUiTextures.Get(IconFile.Of(slot.Skill?.IconPath)));
            ShowLink(slot, first: true);
        }
    }

    /// <param name="sweep">Part of its cool-down that is left.</param>
    public void ShowAction(int index, uint actionId, Texture? icon, float sweep)
    {
        if (index is < 0 or >= SkillCount || actionId == 0 || icon == null || skills[index] is not { Skill: null } slot)
            return;
        slot.Action = actionId;
        ShowIcon(slot.Icon, slot.Plus, icon);
        if (sweep > 0)
            slot.CoolTime?.Show(Math.Min(sweep, 1), -1);
        else
            slot.CoolTime?.Hide();
    }

    /// <summary>0 for none.</summary>
    public uint ActionOn(int index) => index is >= 0 and < SkillCount ? skills[index].Action : 0;

    /// <summary>Does what a tap on a skill's place does.</summary>
    /// <returns>False for a place that there isn't.</returns>
    public bool PressSkill(int index)
    {
        if (index is < 0 or >= SkillCount)
            return false;
        var slot = skills[index];
        if (slot.Skill is { } skill)
            HudKit.Guard(() => useSkill?.Invoke(skill));
        else if (slot.Action != 0)
            HudKit.Guard(() => On.UseAction(index));
        return true;
    }

    public bool IsReady(SkillInfo skill) => SlotTimer.Of(skill, ready, On.SharedDelay, Clock.Real).Left <= 0;
    public void StartCooldown(SkillInfo skill) => ready.Start(skill, Clock.Real);

    /// <summary>The skill's place at a point of the screen, or −1.</summary>
    public int SkillAt(Vector2 screen) => Array.FindIndex(skills, slot => Covers(slot.Frame, screen));

    SkillSlot MakeSkillSlot(int index)
    {
        var frame = SlotFrame($"Skill{index + 1}", "skill_slot");
        var rect = ZyrUi.Centered(ZyrUi.Rect(frame, "Slot"), 0, 0);
        var icon = ZyrUi.Fill(ZyrUi.Rect(rect, "Icon")).Owner.Add<Picture>(static icon => (icon.TakesTouches, icon.IsEnabled) = (false, false));
        var slot = new SkillSlot(frame, rect, icon, Sign(frame, "Plus", HudSprites.Get("slot_plus")), PcCoolTime.Over(icon.Rect, CoolTimeLook.Dark),
            PcSlot.MakeDigits(rect, scale));
        var hold = ControlHold.On(rect.Owner, () => slot.Action != 0 && On.ActionHeld(index), hide: null)!;
        hold.BlockClick = true;
        MakeTouchable(rect, () =>
        {
            if (!hold.TakeShown())
                PressSkill(index);
        }, round: null);
        PressFlash.Add(rect, round: false, frame, () => slot.Skill != null && !IsReady(slot.Skill));
        LetCarry(rect, icon, index, SkillAt, () => On.ClearSkill(index), over => On.SwapSkills(index, over));
        return slot;
    }

    void TickSkill(SkillSlot slot)
    {
        if (slot.Skill == null)
            return;
        var now = Clock.Real;
        if (now >= slot.LinkDue)
            ShowLink(slot, first: false);
        var (left, total) = SlotTimer.Of(slot.Skill, ready, On.SharedDelay, now);
        if (left > 0)
            slot.CoolTime?.Show((float)Math.Min(left / total, 1), (int)Math.Clamp(left * 1000, 1, LongestDelayMs));
        else
            slot.CoolTime?.Hide();
    }

    /// <summary>Shows on how many the skill's buff lies, for skills that link.</summary>
    void ShowLink(SkillSlot slot, bool first)
    {
        slot.LinkDue = Clock.Real + LinkSeconds;
        var number = slot.Skill == null ? -1 : Math.Min(ZyrBuffs.Current?.LinkNumber(slot.Skill, first) ?? -1, LargestLink);
        if (number == slot.ShownLink)
            return;
        slot.ShownLink = number;
        Span<int> digits = stackalloc int[slot.LinkDigits.Length];
        var length = number < 0 ? 0 : QuickSlotCoolTime.Digits(number, digits);
        var width = slot.Rect.SizeDelta.X / scale;
        for (var i = 0; i < slot.LinkDigits.Length; i++)
        {
            var digit = slot.LinkDigits[i];
            digit.Texture = i < length ? ZyrUiTextures.Get(digitPictures[digits[i]]) : null;
            digit.IsEnabled = digit.Texture != null;
            if (digit.IsEnabled)
                digit.Rect.AnchoredPosition = HudKit.Snap(new Vector2(SkillLinkDigits.X(i, length, width), -SkillLinkDigits.Top) * scale);
        }
    }

    /// <summary>Lets an icon be carried to another place of its kind, or away.</summary>
    static void LetCarry(UiRect rect, Picture icon, int index, Func<Vector2, int> placeAt, Action clear, Action<int> swap)
    {
        var handle = IconDragHandle.On(rect)!;
        handle.Pick = (out Graphic? dimmed, out Texture? texture, out Area uv) => IconDragHandle.PickOf(icon, out dimmed, out texture, out uv);
        Texture? taken = null;
        handle.Began = () => taken = icon.Texture;
        handle.Dropped = (layer, screen) =>
        {
            // The wheel may have turned the page under it.
            if (icon.Texture != taken)
                return;
            var over = layer.IsHidden(screen) ? -1 : placeAt(screen);
            if (over < 0)
                clear();
            else if (over != index)
                swap(over);
        };
    }

    UiRect SlotFrame(string name, string picture)
    {
        var frame = Sign(Root, name, HudSprites.Get(picture));
        if (frame.Sprite == null)
            (frame.Color, frame.IsEnabled) = (plainGround, true);
        frame.Rect.AnchorMin = frame.Rect.AnchorMax = new(1, 0);
        return frame.Rect;
    }

    /// <summary>An empty place shows that something can be put there.</summary>
    static void ShowIcon(Picture icon, SpritePicture plus, Texture? texture)
    {
        (icon.Texture, icon.IsEnabled) = (texture, texture != null);
        plus.IsEnabled = texture == null && plus.Sprite != null;
    }

    static bool Covers(UiRect rect, Vector2 screen) => rect.Owner is { Gone: false, IsActive: true } && rect.Contains(screen);

    sealed record SkillSlot(UiRect Frame, UiRect Rect, Picture Icon, SpritePicture Plus, PcCoolTime? CoolTime, Picture[] LinkDigits)
    {
        public SkillInfo? Skill { get; set; }
        public uint Action { get; set; }
        public double LinkDue { get; set; }
        public int ShownLink { get; set; } = -1;
    }
}

public sealed partial class Quickslots
{
    /// <summary>A skill or an action was let go over a place.</summary>
    bool DropSkill(int index, byte kind, uint dropped)
    {
        var (set, page) = (sets.Selected, ShownPage);
        return kind switch
        {
            HotkeyProtocol.KindSkill => data.Skills?.Get(dropped) != null
                && (SaveIf(sets.PutSkill(set, page, index, dropped)) || sets.SkillAt(set, page, index) == dropped),
            HotkeyProtocol.KindAction => services.ActionIcon?.Invoke(dropped & ActionIdBits) != null
                && (SaveIf(sets.PutAction(set, page, index, dropped)) || sets.ActionAt(set, page, index) == dropped),
            _ => false,
        };
    }

    void UseSetAction(int index)
    {
        var id = sets.ActionAt(sets.Selected, ShownPage, index) & ActionIdBits;
        if (ActionProtocol.OnQuickSlot(id))
            actions.PerformAction(id);
    }

    /// <summary>Holding the attack asks about attacking the innocent.</summary>
    bool HoldSetAction(int index)
    {
        if ((sets.ActionAt(sets.Selected, ShownPage, index) & ActionIdBits) != ActionProtocol.AutoAttack
            || my.Figure is not { Gone: false, Dead: false } || targeting.Target is not { Kind: SpawnKind.Player or SpawnKind.Cos } target || target == my.Figure)
            return false;
        actions.AttackPk(target, forced: false, ask: true);
        return true;
    }
}
