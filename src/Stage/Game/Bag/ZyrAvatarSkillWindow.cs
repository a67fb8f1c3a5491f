/*
 * Shows up to four skills with their cooldowns and turns taps into a tooltip or a use. The
 * constructor finds the controls of each place below host, or builds them from a layout, and Set
 * then gives each place a skill or hides it. Tapped keeps the place whose tooltip is open in
 * picked and the time of that tap in pickedAt, which decides what the next tap does. Tick has to
 * run once a frame to keep the tooltip and the cooldowns current.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The skills that a worn devil's spirit grants. A tap explains one, a second tap uses it, and its icon can be dragged onto
/// the quick bar.
/// </summary>
public sealed class ZyrAvatarSkillWindow
{
    public const float DoubleTapSeconds = ZyrMainPopup.DoubleTapSeconds;

    /// <summary>
    /// In the layout that the constructor builds, a slot has its number as id and its picture that
    /// number plus PictureIds: place 3 has 3 and 23.
    /// </summary>
    const int Places = 4, PictureIds = 20, SlotSide = 32;
    const string SkillRect = "GDR_STMS_SLOT_SKILL";
    const uint White = 0xFFFFFF, Sand = 0xEFDAA4;

    readonly UiRect host;
    readonly WindowContext context;
    readonly SkillCoolTimes coolTimes;
    readonly Func<uint, bool> use;
    readonly Place[] places;
    /// <summary>
    /// WriteTip clears and refills this list and effects for each tooltip, so their content lasts
    /// only until the next one.
    /// </summary>
    readonly List<TooltipLine> tip = new(16);
    readonly List<string> effects = [];
    PageTooltip? tooltip;
    Place? picked;
    double pickedAt;

    /// <param name="host">Room for it in the bag's window.</param>
    /// <param name="use">Uses a skill.</param>
    public ZyrAvatarSkillWindow(UiRect host, WindowContext context, SkillCoolTimes coolTimes, Func<uint, bool> use)
    {
        (this.host, this.context, this.coolTimes, this.use) = (host, context, coolTimes, use);
        PcWindow? own = null;
        places = [.. Enumerable.Range(1, Places).Select(number =>
        {
            var slot = Below($"GDR_AVATAR_SKILL_SLOT_{number:00}");
            var picture = Below($"GDR_AVATAR_SKILL_SLOT_BG_{number:00}");
            if (slot == null)
            {
                // The layout is built at the first missing slot and shared by the later ones. Both
                // controls are then taken from it, even if a picture was found below host.
                own ??= context.BuildPart(host, "ifequipskillslotwnd.txt");
                (slot, picture) = (own.ById.GetValueOrDefault(number), own.ById.GetValueOrDefault(number + PictureIds));
            }
            return MakePlace(slot, picture);
        })];
        Clear();
    }

    /// <summary>The shown skills; 0 for an empty place.</summary>
    public IEnumerable<uint> Skills => places.Select(static place => place.Skill?.Id ?? 0);

    public bool Shown
    {
        get => host.Owner.ActiveSelf;
        set
        {
            host.Owner.ActiveSelf = value;
            // The tooltip is created with context.Root and not with host, so it is closed
            // expressly when host is hidden.
            if (!value)
                CloseTooltip();
        }
    }

    /// <summary>Shows how long a skill still cools down.</summary>
    public static void ShowSkillDelay(PcCoolTime? over, SkillCoolTimes coolTimes, SkillInfo? skill, Func<uint, SkillInfo?>? skills)
    {
        // The share is what remains: 3 left of 12 gives 0.25, and more left than the total is
        // capped at 1. A total of 0 hides the display and so never becomes a divisor.
        if (coolTimes.Find(skill, skills, Clock.Real, out var left, out var total) && left > 0 && total > 0)
            over?.Show(Math.Min(1, left / (float)total), left);
        else
            over?.Hide();
    }

    public void Set(IReadOnlyList<uint>? ids)
    {
        // Comparing with the count of a null list gives false, so Set(null) empties each place.
        // Ids beyond the last place are ignored, and a short list leaves the rest empty.
        for (var i = 0; i < Places; i++)
            Show(places[i], i < ids?.Count ? SkillOf(ids[i]) : null);
    }

    public void Clear() => Set(null);

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        // The tooltip is ticked even while host is inactive; the cooldowns are only worth the work
        // while they can be seen.
        tooltip?.Tick();
        if (host.Owner.IsActive)
            foreach (var place in places)
                if (place.Skill != null)
                    ShowSkillDelay(place.CoolTime, coolTimes, place.Skill, SkillOf);
    }

    public void CloseTooltip() => tooltip?.Close();

    public void Destroy()
    {
        tooltip?.Destroy();
        tooltip = null;
    }

    /// <summary>
    /// Null for id 0, and also while the skill data is missing, so such a place is shown as empty.
    /// </summary>
    SkillInfo? SkillOf(uint id) => id == 0 ? null : context.Data?.Skills?.Get(id);

    UiRect? Below(string name) => host.Owner.Find(name)?.Transform as UiRect;

    Place MakePlace(UiRect? slot, UiRect? picture)
    {
        var place = new Place { Slot = slot, Picture = picture };
        // A place without a slot stays in the array with no icon, glow or cooldown, which is why
        // the other methods reach these parts through ?. or pass them on as null.
        if (slot == null)
            return place;
        // Takes the skill's area from the slot if it is there, else from a layout built into the
        // slot, and as a last resort makes a plain square of SlotSide.
        var rect = slot.Owner.Find(SkillRect)?.Transform as UiRect ?? context.BuildPart(slot, "ifskill_slot.txt").Find(SkillRect) ??
            PcLayoutBuilder.Place(slot, SkillRect, 0, 0, SlotSide, SlotSide, context.Scale);
        // Skills of the tree have levels and a button to learn them; these have none.
        foreach (var part in (string[])["BTN_LEVELUP", "LEVEL_BOARD", "LEVEL_MID", "LEVEL_FIRST", "LEVEL_SECOND"])
            slot.Owner.Find("GDR_STMS_" + part)?.ActiveSelf = false;
        place.Icon = PageKit.Picture(rect, "Icon");
        place.Glow = PageKit.SelectGlow(rect);
        place.CoolTime = PcCoolTime.Over(place.Icon.Rect, CoolTimeLook.Pc);
        // Both functions look at place.Skill when they are called, so they follow later calls of
        // Set. An empty place offers nothing to drag.
        PageKit.DragToBar(PageKit.Tap(rect, () => Tapped(place)), place.Icon,
            () => place.Skill is { } skill ? (HotkeyProtocol.KindSkill, skill.Id) : null);
        return place;
    }

    void Show(Place place, SkillInfo? skill)
    {
        place.Skill = skill;
        place.Slot?.Owner.ActiveSelf = skill != null;
        place.Picture?.Owner.ActiveSelf = skill != null;
        PageKit.Show(place.Icon, IconFile.Of(skill?.IconPath));
        // The cooldown of a filled place is left to the next Tick, while an empty place is skipped
        // there and has to be cleared here.
        if (skill != null)
            return;
        place.CoolTime?.Hide();
        if (place == picked)
            CloseTooltip();
    }

    void Tapped(Place place)
    {
        if (place.Skill is not { } skill)
            return;
        // A tap on the place whose tooltip is open always closes it, and uses the skill only if it
        // came within DoubleTapSeconds of the tap that opened it.
        if (place == picked && tooltip is { IsOpen: true })
        {
            var isSecond = Input.Now - pickedAt <= DoubleTapSeconds;
            CloseTooltip();
            if (isSecond)
                use(skill.Id);
            return;
        }
        // Has to come before picked is set: the closing action given to Open below sets picked to
        // null, and would wipe out the new choice if it ran later.
        CloseTooltip();
        tooltip ??= new(context.Root, context.Scale);
        (picked, pickedAt) = (place, Input.Now);
        PageKit.Glow(place.Glow, true);
        WriteTip(skill);
        tooltip.Open(host, tip, null, null, () =>
        {
            PageKit.Glow(place.Glow, false);
            picked = null;
        }, place.Icon?.Rect ?? place.Slot);
    }

    void WriteTip(SkillInfo skill)
    {
        const byte passive = 0;

        tip.Clear();
        Line($"{context.Say(skill.NameStrId, skill.CodeName)} {context.Say("UIIT_STT_LEVEL_LV", "Lv")} {skill.Level}", White, bold: true);
        Line("", White);
        Line(skill.Activity != passive ? context.Say("PARAM_ACTIVE_SKILL", "Active") : context.Say("PARAM_PASSIVE_SKILL", "Passive"), Sand);
        if (skill.ConsumeMp > 0)
        {
            Line(GameTextFormat.Fill(context.Say("PARAM_REQ_MP", "Consumed MP: %d"), [skill.ConsumeMp]), Sand);
            Line("", Sand);
        }
        // A skill without a description gets no line for it, since the fallback is an empty text.
        if (context.Say(skill.DescStrId, "") is { Length: > 0 } description)
            Line(UiText.TextListBreaks(description), White);
        Line("", White);
        effects.Clear();
        // Collects the effects in the list cleared just before; SkillOf lets it look up other
        // skills by id.
        SkillParams.Lines(skill, SkillOf, id => SkillOf(id)?.ChainCode ?? 0, buff: false, context.Text, effects);
        foreach (var effect in effects)
            Line(effect, Sand);

        void Line(string text, uint rgb, bool bold = false) => PageTooltip.Line(tip, text, rgb, bold);
    }

    sealed class Place
    {
        public UiRect? Slot { get; init; }
        public UiRect? Picture { get; init; }
        public Picture? Icon { get; set; }
        public Picture[]? Glow { get; set; }
        public PcCoolTime? CoolTime { get; set; }
        public SkillInfo? Skill { get; set; }
    }
}
