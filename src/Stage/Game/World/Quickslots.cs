using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The places around the attack button: skills, actions and items of three weapon sets, which the server keeps.</summary>
public sealed partial class Quickslots
{
    internal const string StarterBarKey = "zyr.starterbar.";

    /// <summary>Of the bits of an action's data, those that name it.</summary>
    const uint ActionIdBits = 0xFFFFFF;

    /// <summary>A change of weapons takes at most one move for each hand.</summary>
    const int MostEquipSteps = 2;
    const int NoSet = -1;

    readonly GameData data;
    readonly WorldServices services;
    readonly WorldLine line;
    readonly Myself my;
    readonly Targeting targeting;
    readonly PlayerActions actions;
    readonly CombatPanel? panel;
    readonly Inventory bag;
    readonly WeaponSets sets = new();
    readonly SkillInfo?[] setSkills = new SkillInfo?[WeaponSetLayout.PageSkills];

    /// <summary>The set that is being put on.</summary>
    int equipSet = NoSet;
    int equipSteps;
    double capesDueAt;

    /// <summary>The bag changed: quick places may show something else.</summary>
    bool bagChanged;

    /// <param name="panel">Null where the simple bar stands in for it.</param>
    public Quickslots(GameData data, WorldServices services, WorldLine line, Myself my, WorldModels models, Targeting targeting, PlayerActions actions,
        CooldownsFeature delays, CombatPanel? panel)
    {
        (this.data, this.services, this.line, this.my, this.targeting, this.actions, this.panel) = (data, services, line, my, targeting, actions, panel);
        bag = models.Inventory;
        bag.Changed += () => bagChanged = true;
        bag.Reloaded += () => panel?.ResetBadgeLocks();
        services.HotkeyChanged += OnHotkeyChanged;
        services.ActionIconsChanged += Refresh;
        line.Observe(SkillLearnProtocol.LearnSkillResponse, _ => Refresh());
        line.Observe(SkillEditProtocol.WithdrawSkillResponse, _ => Refresh());
        if (panel == null)
            return;
        panel.On = new(
            SwitchTarget: actions.NextTarget,
            NextPage: () =>
            {
                sets.NextPage();
                Refresh();
            },
            HideObjectToggled: ZyrCharacterSightFeature.ToggleHideObject,
            UseAction: UseSetAction, ActionHeld: HoldSetAction, SkillDropped: DropSkill,
            SwapSkills: (a, b) => SaveIf(sets.SwapSkills(sets.Selected, ShownPage, a, b)),
            ClearSkill: index => SaveIf(sets.ClearSkill(sets.Selected, ShownPage, index)),
            UseItem: UseQuickItem, ItemDropped: DropQuickItem, SwapItems: SwapQuickItems,
            ClearItem: slot => SaveIf(sets.Clear(WeaponSetLayout.PotionSlot(slot))),
            WeaponDropped: DropOnSet, SharedDelay: delays.OfSkill, ItemDelay: delays.OfItem, BadgeLock: AlchemyData.LocksBadge);
        if (panel.WeaponSets is not { } bar)
            return;
        bar.Tapped = TapSet;
        bar.DraggedOff = (set, second) => SaveIf(sets.Clear(second ? WeaponSetLayout.SecondSlot(set) : WeaponSetLayout.MainSlot(set)));
        bar.DropFor = (set, kind, carried) => CarriedItem(kind, carried, out _)?.Ref is { } row ? sets.DropFor(set, row, data.GetObject) : SetDrop.None;
        bar.IconsOf = IconsOf;
    }

    /// <summary>Once a frame: finds the items again, and saves what changed.</summary>
    public void Tick()
    {
        // Nobody answered the last move: later ones don't go on with it.
        if (equipSet != NoSet && !bag.IsLocked(Clock.Real))
            equipSet = NoSet;
        if (bagChanged)
        {
            bagChanged = false;
            sets.Validate(bag.Get, bag.BagEnd);
            FollowBelts();
            Refresh();
        }
        Flush();
    }

    /// <summary>Once a frame. Where the server keeps the old capes, the action for free fights leaves the weapon sets again.</summary>
    public void DropOldCapes()
    {
        const double every = 0.5;

        if (!BrenxLookOptions.OldPvpCape || Clock.Real < capesDueAt)
            return;
        capesDueAt = Clock.Real + every;
        SaveIf(sets.ClearAction(ActionProtocol.FreePvp) > 0);
    }

    int ShownPage => sets.Page(sets.Selected);

    /// <summary>Reads what the server has saved, and finds the items again.</summary>
    public void Load()
    {
        var me = my.Character;
        sets.Load(me.HotkeyVersion, me.Hotkeys);
        sets.Validate(bag.Get, bag.BagEnd);
        sets.SelectAtLogin(bag.Get);
        belts.Clear();
        FollowBelts();
        equipSet = NoSet;
        Refresh();
    }

    /// <summary>A new character begins with attacking and picking up. Once: the player may clear them.</summary>
    public void PutStarterActions()
    {
        var me = my.Character;
        try
        {
            var key = StarterBarKey + me.Name;
            if (Preferences.Current.Get(key, 0) == 1 || !SaveIf(sets.PutStarterActions(me.Level)))
                return;
            Preferences.Current.Set(key, 1);
            Preferences.Current.Save();
        }
        catch (Exception failure)
        {
            Log.Warning("[ZyrMobile] starter bar: " + failure.Message);
        }
    }

    void Flush()
    {
        var me = my.Character;
        if (sets.ResetNeeded)
        {
            line.Send(WeaponSetsProtocol.VersionReset());
            sets.VersionResetSent();
            me.HotkeyVersion = HotkeyProtocol.ListVersion;
        }
        if (sets.Pending.Count == 0)
            return;
        foreach (var (slot, kind, value) in sets.Pending)
            if (WeaponSetsProtocol.Save(slot, kind, value) is { } request)
            {
                line.Send(request);
                WeaponSetsProtocol.Apply(me, slot, kind, value);
            }
        sets.ClearPending();
    }

    bool SaveIf(bool changed)
    {
        if (!changed)
            return false;
        Flush();
        Refresh();
        return true;
    }

    /// <summary>Shows the selected set.</summary>
    public void Refresh()
    {
        if (panel == null)
            return;
        var (set, page) = (sets.Selected, ShownPage);
        for (var i = 0; i < setSkills.Length; i++)
            setSkills[i] = SkillBar.SlotSkill(sets.SkillAt(set, page, i), my.Character.Skills, id => data.Skills?.Get(id)) is { HasIcon: true } skill ? skill : null;
        panel.SetSkills(setSkills, skill => actions.UseSkill(skill));
        for (var i = 0; i < setSkills.Length; i++)
            if ((sets.ActionAt(set, page, i) & ActionIdBits) is var action && services.ActionIcon != null && ActionProtocol.OnQuickSlot(action))
                panel.ShowAction(i, action, services.ActionIcon(action), services.ActionSweep?.Invoke(action) ?? 0);
        panel.SetPage(page);
        if (panel.WeaponSets is { } bar)
        {
            for (var i = 0; i < WeaponSetLayout.SetCount; i++)
            {
                var (main, second) = IconsOf(i);
                bar.Show(i, main, second);
            }
            bar.SetSelected(set);
        }
        for (var i = 0; i < WeaponSetLayout.PotionCount; i++)
            ShowQuickItem(i);
    }

    void ShowQuickItem(int index)
    {
        var place = WeaponSetLayout.PotionSlot(index);
        var id = sets.RefAt(place);
        var row = id == 0 ? null : data.GetObject(id);
        var held = row is { SlotShowsCount: true } && FindQuickItem(place) is >= 0 and var slot ? bag.Get(slot) : null;
        panel!.ShowItem(index, ItemIcon(id), held?.Stack ?? 0, row);
    }

    (Texture? Main, Texture? Second) IconsOf(int set) =>
        (ItemIcon(sets.RefAt(WeaponSetLayout.MainSlot(set))), ItemIcon(sets.RefAt(WeaponSetLayout.SecondSlot(set))));

    Texture? ItemIcon(uint refItemId) =>
        refItemId == 0 ? null : ZyrUiTextures.Get(IconFile.Of(data.GetObject(refItemId)?.IconPath));

    /// <summary>Where the item of a quick place lies; −1 for nowhere.</summary>
    int FindQuickItem(int slot)
    {
        var (id, place) = (sets.RefAt(slot), sets.PlaceAt(slot));
        // Of potions the first stack will do. Pets and weapons of a kind differ: a spare pet's time would begin to run, a plain sword take the place of the worn one.
        if (bag.Get(place) is not { Ref.Type.IsEtc: false } item || item.RefItemId != id)
            return bag.FindInBag(id);
        if (bag.IsBagSlot(place))
            return place;
        // Of what he wears, a spare one takes a broken one's place.
        return EquipStateRules.StateOf(item) == EquipState.Broken ? bag.FindInBag(id) : -1;
    }

    /// <summary>The bag's window puts something on a place.</summary>
    public void Put(int slot, byte kind, uint value) => SaveIf(WeaponSetLayout.IsMobile(slot) && sets.Put(slot, kind, value));

    /// <summary>Selects a set and puts it on.</summary>
    public void TapSet(int set)
    {
        if (!WeaponSetLayout.IsSet(set))
            return;
        sets.Select(set);
        Refresh();
        if (equipSet != set)
            (equipSet, equipSteps) = (set, 0);
        StepEquip();
    }

    public void MoveAnswered(bool moved)
    {
        // Before the first step, something else was refused.
        if (!moved && equipSteps > 0)
            equipSet = NoSet;
        StepEquip();
    }

    /// <summary>Asks for the next move towards wearing the chosen set. Each answer asks again.</summary>
    void StepEquip()
    {
        while (equipSet != NoSet)
        {
            // A move that is still unanswered calls again: only then is known what he wears.
            if (!line.Offline && bag.IsLocked(Clock.Real))
                return;
            if (equipSteps >= MostEquipSteps || services.IsHeld(Holds.WeaponSets) || !sets.NextEquip(equipSet, bag.Get, bag.BagEnd, out var from, out var to))
            {
                equipSet = NoSet;
                return;
            }
            var move = InventoryProtocol.Move(from, to, 0);
            if (!line.Offline)
            {
                if (line.TrySend(move))
                    equipSteps++;
                else
                    equipSet = NoSet;
                return;
            }
            equipSteps++;
            MoveOffline(move);
        }
    }

    /// <summary>Somebody else has saved a place.</summary>
    void OnHotkeyChanged(int slot)
    {
        if (!WeaponSetLayout.IsMobile(slot))
            return;
        var saved = my.Character.Hotkeys.FindLast(key => key.Slot == slot);
        sets.Adopt(slot, saved.Type, saved.Data);
        Refresh();
    }
}
