using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>The skills with which the bot fights, strengthens the player, and strengthens his party.</summary>
sealed partial class MacroSkillsTab : MacroPage
{
    const int Attack = 0, Buffs = 1, PartyBuffs = 2;
    const int ListWidth = 284, SkillPitch = 35;
    const int RightHand = 6, LeftHand = 7;
    const string Lattice = @"interface\ifcommon\lattice_window\com_lattice_", MiddleButton = @"interface\ifcommon\com_mid_button02.ddj", AddLabel = "Add";
    const string ListedLine = "This skill is already in the list";

    static readonly MacroListPlace acquiredPlace = new(6, 33, ListWidth, SkillPitch, 5, 293, 49, 126), usedPlace = new(329, 101, ListWidth, SkillPitch, MacroSkills.Rows, 615, 117, 61);

    readonly MacroEdited edited;
    readonly IMacroSkillsSource source;
    readonly SkillCoolTimes? coolTimes;
    readonly Func<uint, SkillInfo?> skillOf;
    readonly MacroSkillTooltip texts;
    readonly PageTooltip tooltip;
    readonly PcTab[] subTabs;
    readonly UiRect skillsPanel, partyPanel;
    readonly PcText[] headings;
    readonly MacroSkillGrid acquired, used, partySkills;
    readonly PcSlot weapon, shield;
    int sub;
    MacroSkillIcon? picked;
    SkillInfo? explained;

    public MacroSkillsTab(MacroUi ui, MacroEdited edited, IMacroSkillsSource source, SkillCoolTimes? coolTimes, MacroItemTip tip) : base(ui)
    {
        (this.edited, this.source, this.coolTimes, skillOf) = (edited, source, coolTimes, source.Skill);
        (texts, tooltip) = (new(source), new(ui.Context.Root, ui.Scale));
        ui.Frame("Frame", 4, 18, 663, 254, MacroUi.Well);
        ui.Frame("Box left", 18, 34, 314, 222, MacroUi.Box);
        ui.Frame("Box right", 339, 34, 314, 222, MacroUi.Box);
        subTabs = [.. new[] { "Configure Attack Skills", "Configure Buff Skills", "Configure Party Buffs" }
            .Select((label, i) => ui.SubTab($"Sub {i}", label, 7 + 220 * i, -10, 218, () => ShowSub(i)))];
        headings = [ui.Label("Acquired Skills", 25, 36, 302, 20, align: Alignment.MiddleCenter), ui.Label("Skills to Use", 344, 36, 302, 20, align: Alignment.MiddleCenter)];

        var skills = ui.Part("Skills", 18, 34, 638, 222);
        skillsPanel = skills.Root;
        skills.Frame("Black use", 326, 98, 289, 111, MacroUi.Square);
        skills.Frame("Black gear", 326, 30, 302, 61, MacroUi.Square);
        skills.Tile("Tile gear", 329, 33, 294, 53);
        AddLattice(skills, "Lattice acquired", 5, 30, 288, 181);
        AddLattice(skills, "Lattice use", 328, 101, 292, 110);
        weapon = AddGear(skills, "Weapon", 349, tip, static (block, id) => block.WeaponId = id);
        shield = AddGear(skills, "Shield", 487, tip, static (block, id) => block.ShieldId = id);
        acquired = new(skills.List("Acquired", acquiredPlace), skills, rect => new(rect, icon => Pick(icon, addable: true), DropAcquired, Unpick, inList: true));
        used = new(skills.List("Use", usedPlace), skills, rect => new(rect, icon => Pick(icon, addable: false), DropUsed, Unpick, inList: false));
        acquired.List.Scrolled += Unpick;

        var party = ui.Part("Party", 18, 34, 638, 222);
        partyPanel = party.Root;
        party.Frame("Black", 324, 30, 289, 179, MacroUi.Square);
        AddLattice(party, "Lattice", 325, 30, 288, 181);
        partySkills = new(party.List("Party skills", partySkillsPlace), party, rect => new(rect, ToggleForMember, null, Unpick, inList: true));
        partySkills.List.Scrolled += Unpick;
        names = party.List("Names", namesPlace);
        PcLayoutBuilder.Bar3(party.Part("Bottom", 6, 168, 286, 38).Root, PartyUi.RowBar, ui.Scale);
        players = party.Combo("Players", 10, 174, 172, 22);
        party.Button("Add", MiddleButton, 202, 173, 85, 22, AddMember, AddLabel);
        ShowSub(Attack);
    }

    public override string Label => "Auto-Skills";
    public override string Heading => "Configure Auto-Skills";
    public override string? Description => MacroSkills.Description;

    public override long Revision
    {
        get
        {
            long sum = 0;
            foreach (var skill in source.Me?.Skills ?? [])
                sum = sum * 31 + skill;
            return sum;
        }
    }

    MacroSkillBlock Block => edited.Skills.Block(sub != Buffs);

    public override void Redraw()
    {
        if (sub == PartyBuffs)
        {
            RedrawParty();
            return;
        }
        var owned = MacroSkills.ListOrder(source.Learned, source.ItemSkills, source.Tree);
        var autoAttack = source.FindSkill(MacroSkills.AutoAttackCode);
        acquired.Show([.. MacroSkills.Acquired(sub == Attack ? MacroSkillList.Attack : MacroSkillList.Buff, owned, skillOf, autoAttack).Select(skillOf)]);
        // What the player has lost for now stays in his settings.
        used.Show([.. MacroSkills.UseSlots.Select(place => Block.Skills.TryGetValue(place, out var id) && (id == autoAttack?.Id || owned.Contains(id)) ? skillOf(id) : null)]);
        weapon.Set(FindGear(Block.WeaponId), showCount: false);
        shield.Set(FindGear(Block.ShieldId), showCount: false);
        // Another skill may have taken its place.
        if (picked != null && picked.Skill != explained)
            Unpick();
    }

    public override void Opened() => FindPlayers();
    public override void Closed() => Unpick();

    public override void Tick()
    {
        tooltip.Tick();
        if (coolTimes == null)
            return;
        if (sub == PartyBuffs)
            partySkills.ShowCoolTimes(coolTimes, skillOf);
        else
        {
            acquired.ShowCoolTimes(coolTimes, skillOf);
            used.ShowCoolTimes(coolTimes, skillOf);
        }
    }

    /// <summary>Weapon and shield are taken for the skills that show.</summary>
    public override void Drop(ZyrItem item, Vector2 screen)
    {
        if (sub == PartyBuffs || item.Ref is not { Type.IsEquipment: true } row)
            return;
        if (weapon.Rect.Contains(screen) && row.Type.T3 == 6)
            Block.WeaponId = row.Id;
        else if (shield.Rect.Contains(screen) && row.Type is { T3: 4, T4: 1 or 2 })
            Block.ShieldId = row.Id;
        else
            return;
        Changed();
    }

    public override void Dispose() => tooltip.Destroy();

    void ShowSub(int index)
    {
        Unpick();
        sub = index;
        for (var i = 0; i < subTabs.Length; i++)
            subTabs[i].On = i == index;
        foreach (var heading in headings)
            heading.Owner.ActiveSelf = index != PartyBuffs;
        (skillsPanel.Owner.ActiveSelf, partyPanel.Owner.ActiveSelf) = (index != PartyBuffs, index == PartyBuffs);
        if (index == PartyBuffs)
            FindPlayers();
        Redo();
    }

    void Pick(MacroSkillIcon icon, bool addable)
    {
        var isSecond = icon == picked;
        Unpick();
        if (isSecond || icon.Skill is not { } skill)
            return;
        Explain(icon, addable ? AddLabel : null, () =>
        {
            Unpick();
            Register(skill);
        });
        icon.Glow(true);
    }

    void Explain(MacroSkillIcon icon, string? label, Action? action)
    {
        (picked, explained) = (icon, icon.Skill);
        tooltip.Open(Root, texts.Lines(icon.Skill!), label, action, () =>
        {
            icon.Glow(false);
            if (picked == icon)
                picked = null;
        }, icon.Rect);
    }

    void Unpick() => tooltip.Close();

    void Register(SkillInfo skill)
    {
        switch (Block.AddToFirstFree(skill.Id, out _))
        {
            case MacroSkillBlock.AddResult.Added:
                Changed();
                break;
            case MacroSkillBlock.AddResult.Listed:
                source.Line(ListedLine);
                break;
            case MacroSkillBlock.AddResult.Full:
                source.Line($"Skills to Use list is full ({MacroSkills.UseSlots.Count} skills)");
                break;
        }
    }

    void DropAcquired(MacroSkillIcon icon, Vector2 screen)
    {
        if (PlaceAt(screen) is not { } place || icon.Skill is not { } skill)
            return;
        if (Block.Skills.Any(each => each.Value == skill.Id && each.Key != place))
        {
            source.Line(ListedLine);
            return;
        }
        Block.Skills[place] = skill.Id;
        Changed();
    }

    /// <summary>A skill moves to another place, or goes when it is let go beside all of them.</summary>
    void DropUsed(MacroSkillIcon icon, Vector2 screen)
    {
        var (from, to) = (PlaceOf(icon), PlaceAt(screen));
        if (from == to || !Block.Skills.Remove(from, out var skill))
            return;
        if (to is { } place)
            Block.Skills[place] = skill;
        Changed();
    }

    int PlaceOf(MacroSkillIcon icon) => MacroSkills.UseSlots[used.Icons.ToList().IndexOf(icon)];
    int? PlaceAt(Vector2 screen) => used.Icons.FirstOrDefault(icon => icon.Rect.Contains(screen)) is { } icon ? PlaceOf(icon) : null;

    /// <summary>Such an item in the player's hands, or else in his bag.</summary>
    ZyrItem? FindGear(uint id) => id == 0 || source.Inventory is not { } bag ? null
        : new[] { bag.Get(RightHand), bag.Get(LeftHand) }.FirstOrDefault(item => item?.RefItemId == id) ?? bag.Get(bag.FindInBag(id));

    PcSlot AddGear(MacroUi ui, string name, int x, MacroItemTip tip, Action<MacroSkillBlock, uint> set)
    {
        var slot = ui.Slot(name, x, 43, tip.Tap);
        ui.Label(name, x + 49, 50, 80, 23);
        IconDragHandle.OnSlot(slot, static () => true, tip.Hide, screen =>
        {
            if (slot.Rect.Contains(screen))
                return;
            set(Block, 0);
            Changed();
        });
        return slot;
    }

    static void AddLattice(MacroUi ui, string name, int x, int y, int width, int height) =>
        PcLayoutBuilder.Lattice(ui.Part(name, x, y, width, height).Root, Lattice, width, height, ui.Scale);
}
