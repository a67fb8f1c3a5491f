/*
 * Builds a block of skill buttons at the lower right of its parent and shows their cooldowns. A
 * press only calls the given action; a cooldown begins when the caller reports it through
 * StartCooldown. IsReady and Tick both ask SlotTimer.Of, which gets the bar's own times and
 * SharedDelay, so the button and the check agree. Tick has to be called regularly for the timers
 * to move.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A plain row of skills for a HUD without a combat panel.</summary>
public sealed class ZyrSkillBar : ISkillSlots
{
    /// <summary>
    /// Build makes the root two rows high, so more than twice Columns would put slots outside it.
    /// </summary>
    const int MostSkills = 10, Columns = 5;
    const float SlotSize = 72, Pitch = 80;
    const int TimerFont = 22;

    readonly SkillReadyTimes ready = new();
    readonly Dictionary<uint, (SkillInfo Skill, SlotTimer Timer)> slots = [];

    ZyrSkillBar(UiRect root) => Root = root;

    public UiRect Root { get; }

    /// <summary>Seconds that a skill cools down with others, and of how many.</summary>
    public Func<SkillInfo, (double Left, double Total)?>? SharedDelay { get; set; }

    public static ZyrSkillBar? Build(UiRect parent, IReadOnlyList<SkillInfo> skills, GameData data, Action<SkillInfo> use)
    {
        var root = ZyrUi.Rect(parent, "SkillBar");
        root.Hang(new(1, 0), new(-320, 30), new(Columns * Pitch, 2 * Pitch));
        var bar = new ZyrSkillBar(root);
        // Slots run from right to left, then up: index 7 is column 2 of row 1 and lies at (-160,
        // 80).
        for (var i = 0; i < Math.Min(skills.Count, MostSkills); i++)
            bar.AddSlot(skills[i], new(-(i % Columns) * Pitch, i / Columns * Pitch), use);
        return bar;
    }

    public bool IsReady(SkillInfo skill) => SlotTimer.Of(skill, ready, SharedDelay, Clock.Real).Left <= 0;

    public void StartCooldown(SkillInfo skill)
    {
        // A skill without a slot records no time here, so only a shared delay can hold it back.
        if (slots.ContainsKey(skill.Id))
            ready.Start(skill, Clock.Real);
    }

    public void Tick()
    {
        foreach (var (_, (skill, timer)) in slots)
        {
            var (left, total) = SlotTimer.Of(skill, ready, SharedDelay, Clock.Real);
            timer.Show(left, total);
        }
    }

    void AddSlot(SkillInfo skill, Vector2 at, Action<SkillInfo> use)
    {
        var slot = ZyrUi.Rect(Root, skill.CodeName);
        slot.Hang(new(1, 0), at, new(SlotSize));
        var ground = slot.Owner.Add<SpritePicture>(static ground => ground.Sprite = ZyrUiTextures.Sprite(@"interface\quick_slot\qsl_hriz01_slot_tile.ddj"));
        if (ground.Sprite == null)
            ground.Color = new(0, 0, 0, 0.6f);
        slot.Owner.Add<Button>(button => button.Target = ground).Clicked += () => HudKit.Guard(() => use(skill));
        var icon = ZyrUi.Rect(slot, "Icon");
        icon.Fill(new(6, 10, 6, 6));
        // The icon lies over the ground, which is the button's target, and lets touches through to
        // it.
        icon.Owner.Add<Picture>(picture =>
        {
            (picture.TakesTouches, picture.Texture) = (false, ZyrUiTextures.Get(IconFile.Of(skill.IconPath)));
            if (picture.Texture == null)
                picture.Color = new(0.3f, 0.3f, 0.35f, 1);
        });
        // Keyed by the skill's id, by which StartCooldown tells whether the skill has a slot.
        slots[skill.Id] = (skill, new(slot, TimerFont, inset: 3));
    }
}
