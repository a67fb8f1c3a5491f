using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The rows of a mastery, each with places for skills. Only as many are made as show at once.
public sealed partial class SkillPage
{
    const int LinePitch = 55;
    const string SlotLayout = "ifskill_slot.txt", OutOfReach = @"interface\skill\skl_mastery_disable.ddj";
    const string AddPicture = @"interface\skill\skl_button_add.ddj", UpPicture = @"interface\skill\skl_button_up.ddj";
    const string MaxPicture = @"interface\skill\skl_level_max.ddj", TakePicture = @"interface\recycle\rec_set_button.ddj";

    static readonly Vector4 dimTint = new(1, 1, 1, 128 / 255f);

    readonly LineView[] lines = new LineView[VisibleLines];
    Func<uint, SkillInfo?>? skillOf;

    /// <summary>Shows how long skills still cool down; once a frame.</summary>
    public void Tick()
    {
        if (!IsShown)
        {
            // The popup was closed over the page: what belongs to it goes, too.
            if (selected != null)
                Select(null);
            // What F12 only hides comes back with its question.
            if (page is not { Root.Owner.Parent.ActiveSelf: true })
                box?.Close();
            return;
        }
        if (context.World is not { } world)
            return;
        foreach (var line in lines)
            if (line.Root.Owner.ActiveSelf)
                foreach (var slot in line.Slots)
                    if (slot.Info != null)
                        ZyrAvatarSkillWindow.ShowSkillDelay(slot.CoolTime, world.CoolTimes, slot.Info, skillOf ??= SkillOf);
    }

    void MakeLines(PcWindow board)
    {
        var rows = board.Find("GDR_SKILLBOARD_BOARD") ?? board.Root;
        if (rows.Owner.Get<Graphic>() == null)
            rows.Owner.Add<Picture>(static ground => ground.Color = default); // for fingers that drag between the skills
        for (var i = 0; i < VisibleLines; i++)
            lines[i] = MakeLine(rows, i);
        scroll = board.Scroll("GDR_SKILLBOARD_BOARD");
        // The bar lies over rows that are wider than the board.
        scroll?.Owner.Index = int.MaxValue;
        PageDragScroll.OnRows(lines[0].Root, lines[1].Root, scroll);
        scroll?.TakeWheel(rows);
        scroll?.ValueChanged += _ =>
        {
            // The chosen skill may show on, in another line.
            var chain = selected?.Chain;
            Select(null);
            ShowLines();
            Select(chain == null ? null : lines.SelectMany(static line => line.Slots).FirstOrDefault(slot => slot.Chain == chain && slot.Window.Root.Owner.IsActive));
        };
    }

    void ShowLines()
    {
        var first = scroll?.Value ?? 0;
        for (var i = 0; i < lines.Length; i++)
        {
            var (view, line) = (lines[i], first + i);
            view.Root.Owner.ActiveSelf = mastery != null && line < mastery.Lines;
            if (view.Root.Owner.ActiveSelf)
                ShowLine(view, context.Tree!, mastery!.Id, line);
        }
    }

    void ShowLine(LineView view, SkillTree tree, uint mastery, int line)
    {
        PageKit.Show(view.Group, IconFile.Of(tree.Line(mastery, line)?.Icon));
        var isBehindAll = true;
        for (var place = view.Slots.Length - 1; place >= 0; place--)
        {
            var slot = view.Slots[place];
            slot.Chain = tree.ChainAt(mastery, line, place);
            isBehindAll &= slot.Chain == 0;
            slot.Nothing.Owner.ActiveSelf = isBehindAll;
            Show(slot, tree);
        }
    }

    void Show(SlotView slot, SkillTree tree)
    {
        var level = slot.Chain == 0 ? 0 : tree.LearnedLevel(slot.Chain, learnedIds);
        var skill = slot.Chain == 0 || level == 0 && !tree.UnlearnedChainShown(slot.Chain, ServerLevelLimits.Current) ? null : tree.Level(slot.Chain, Math.Max(1, level));
        slot.Window.Root.Owner.ActiveSelf = skill != null;
        slot.Info = skill == null || hooks != null ? null : SkillOf(skill.Id);
        if (slot.Info == null)
            slot.CoolTime?.Hide();
        if (skill == null)
        {
            if (slot == selected)
                Select(null);
            return;
        }

        var isInReach = hooks == null ? SkillTree.IconShown(skill, Learner) : level > 0;
        PageKit.Show(slot.Icon, (isInReach ? IconFile.Of(skill.Icon) : null) ?? OutOfReach);
        slot.Icon?.Color = hooks == null && SkillTree.IconDimmed(skill, Learner) ? dimTint : Vector4.One;
        slot.Window.Find("GDR_STMS_LEVEL_BOARD")?.Owner.ActiveSelf = level > 0;
        Digit("MID", level is > 0 and < 10, level);
        Digit("FIRST", level >= 10, level / 10 % 10);
        Digit("SECOND", level >= 10, level % 10);
        ShowButton(slot, ButtonOf(slot, tree, skill, level));

        void Digit(string part, bool isShown, int digit)
        {
            slot.Window.Find("GDR_STMS_LEVEL_" + part)?.Owner.ActiveSelf = isShown;
            if (isShown)
                PageKit.Show(slot.Digits.GetValueOrDefault(part), $@"interface\skill\skl_lv_number_{digit}.ddj");
        }
    }

    /// <summary>Picture of the button that changes a skill's level; null while it can't be changed.</summary>
    string? ButtonOf(SlotView slot, SkillTree tree, TreeSkill skill, int level)
    {
        if (hooks != null)
            return SkillWithdrawal.StateOf(level > 0 ? skill : null, learned) == SkillWithdrawal.SlotState.Withdrawable ? TakePicture : null;
        return tree.CanLearn(slot.Chain, Learner, out _) switch
        {
            SkillTree.LearnCheck.Yes => level > 0 ? UpPicture : AddPicture,
            SkillTree.LearnCheck.NothingLeft => ZyrUiTextures.Sprite(MaxPicture) == null ? null : MaxPicture,
            _ => null,
        };
    }

    static void ShowButton(SlotView slot, string? picture)
    {
        if (slot.Button == null)
            return;
        slot.Button.Owner.ActiveSelf = picture != null;
        if (picture == null || picture == slot.ButtonPicture)
            return;
        slot.ButtonPicture = picture;
        PcLayoutBuilder.ChangePicture(slot.Button, picture, focusStays: true);
        slot.Button.Interactable = picture != MaxPicture;
    }

    void ChangeLevel(SlotView slot)
    {
        if (context is not { Me: not null, Tree: { } tree })
            return;
        if (hooks == null)
        {
            if (tree.CanLearn(slot.Chain, Learner, out var next) == SkillTree.LearnCheck.Yes)
                box?.OpenSkill(next);
        }
        else if (tree.Level(slot.Chain, tree.LearnedLevel(slot.Chain, learnedIds)) is { } skill && SkillWithdrawal.SkillLimit(skill, learned) is > 0 and var limit)
            hooks.OpenSkill(skill, limit);
    }

    /// <summary>What a bar gets of a skill: only what was learned and can be used.</summary>
    (byte Kind, uint Data)? BarEntry(SlotView slot) =>
        hooks == null && IsShown && context.Tree is { } tree && tree.Level(slot.Chain, tree.LearnedLevel(slot.Chain, learnedIds)) is { IsPassive: false } skill
            ? (HotkeyProtocol.KindSkill, skill.Id) : null;

    SkillInfo? SkillOf(uint id) => context.World?.Data?.Skills?.Get(id);

    LineView MakeLine(UiRect rows, int number)
    {
        var root = PcLayoutBuilder.Place(rows, $"Line {number}", 0, number * LinePitch, 328, 60, windows.Scale);
        PcLayoutBuilder.AddPicture(root, "Bar", @"interface\skill\skl_mastery_bar.ddj", 0, 0, 328, 60, windows.Scale);
        var group = PageKit.Picture(PcLayoutBuilder.Place(root, "Group icon", 7, 8, 20, 20, windows.Scale), "Icon");
        return new(root, group, [.. Enumerable.Range(0, SkillTree.PlacesPerLine).Select(place => MakeSlot(root, place))]);
    }

    SlotView MakeSlot(UiRect row, int place)
    {
        var x = 37 + 36 * place;
        var nothing = PcLayoutBuilder.Place(row, $"Nothing {place}", x, 3, 32, 32, windows.Scale);
        PageKit.Show(PageKit.Picture(nothing, "Empty"), @"interface\skill\skl_mastery_nothing.ddj");
        var window = windows.BuildPart(row, SlotLayout);
        window.MoveTo(x, 3);
        window.Root.Owner.Name = $"Place {place}";
        var rect = window.Find("GDR_STMS_SLOT_SKILL") ?? PcLayoutBuilder.Place(window.Root, "GDR_STMS_SLOT_SKILL", 0, 0, 32, 32, windows.Scale);
        var icon = PageKit.Picture(rect, "Icon");
        var slot = new SlotView(window, nothing, icon, PageKit.SelectGlow(rect), window.Button("GDR_STMS_BTN_LEVELUP"));
        var tap = PageKit.Tap(rect, () => Select(slot == selected ? null : slot));
        PageKit.DragToBar(tap, icon, () => BarEntry(slot));
        if (hooks == null)
            slot.CoolTime = PcCoolTime.Over(icon.Rect, CoolTimeLook.Pc);
        slot.Button?.Clicked += () => ChangeLevel(slot);
        foreach (var part in (string[])["MID", "FIRST", "SECOND"])
            // Some layouts show a digit there from the beginning: it changes.
            if ((window.Find<Picture>("GDR_STMS_LEVEL_" + part) ?? IconOn(window, "GDR_STMS_LEVEL_" + part)) is { } digit)
                slot.Digits[part] = digit;
        return slot;
    }

    sealed record LineView(UiRect Root, Picture Group, SlotView[] Slots);

    sealed class SlotView(PcWindow window, UiRect nothing, Picture? icon, Picture[] glow, Button? button)
    {
        public PcWindow Window => window;

        /// <summary>Shows that no skill will ever stand here.</summary>
        public UiRect Nothing => nothing;
        public Picture? Icon => icon;
        public Picture[] Glow => glow;

        /// <summary>Raises the skill's level, or takes one.</summary>
        public Button? Button => button;
        public string? ButtonPicture { get; set; }
        public Dictionary<string, Picture> Digits { get; } = [];
        public PcCoolTime? CoolTime { get; set; }

        /// <summary>0 for an empty place.</summary>
        public uint Chain { get; set; }

        /// <summary>What cools down here.</summary>
        public SkillInfo? Info { get; set; }
    }
}
