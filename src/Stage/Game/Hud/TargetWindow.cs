/*
 * Shows the selected entity in one of five frames that share a single window, with its hit points,
 * buffs and action buttons. Show takes a snapshot of what the layout depends on and calls LayOut
 * only when the snapshot differs from the last one; the hit point bar is set on each call. LayOut
 * lets one method fill the frame that VariantOf chose, and the height which that method returns
 * decides where everything below goes. The controls are built on first use, so code that reads
 * them has to run after Build. Tick follows changes of name and of the available actions between
 * calls of Show.
 */
using System.Globalization;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows whom the player selected, and what one can do with another player. Sizes are layout units.</summary>
public sealed partial class TargetWindow
{
    /// <summary>
    /// None stands for a target without a frame, which VariantOf gives for portals.
    /// </summary>
    enum Variant { None, Player, JobPlayer, SpecialMob, CommonEnemy, Fortress }

    internal const int Top = 7;
    /// <summary>
    /// MobHeight is also the height the window is created with, and a monster's height unless an
    /// old frame replaces it.
    /// </summary>
    const int PlayerHeight = 35, JobPlayerHeight = 58, MobHeight = 78, ActionsHeight = 26;
    const string Pictures = @"interface\targetwindow\";

    // What the target's frame was laid out for.
    readonly record struct Shown(
        ZyrEntity? Target, Variant Variant, string Name, byte Level, byte Rarity, byte Mark, int MyLevel, byte JobState, byte JobLevel, bool OldMonster);

    readonly HudKit kit;
    /// <summary>
    /// Indexed by the numbers in TargetActions; an entry may be null, as each handler is optional.
    /// </summary>
    readonly Action?[] handlers = new Action?[TargetActions.Count];

    // All this is built when the player first looks at somebody, so that entering the world doesn't wait for it.
    bool isBuilt;
    /// <summary>
    /// These fields stay null until Build has run, so whatever uses them must check isBuilt or come
    /// after Show.
    /// </summary>
    PcWindow layout = null!;
    TargetFrame player = null!, job = null!, mob = null!, common = null!, fortress = null!;
    UiRect close = null!, actions = null!;
    PcText percent = null!;
    TargetBuffs buffs = null!;
    /// <summary>
    /// Holds the default value, with a null target, while nobody is selected.
    /// </summary>
    Shown shown;
    int height = PlayerHeight;
    bool hasActions;

    public TargetWindow(UiRect parent, HudKit kit, Action? whisper, Action? trade, Action? friend, Action? invite, Action? trace)
    {
        this.kit = kit;
        (handlers[TargetActions.Whisper], handlers[TargetActions.Exchange], handlers[TargetActions.Friend]) = (whisper, trade, friend);
        (handlers[TargetActions.Party], handlers[TargetActions.Trace]) = (invite, trace);
        Root = kit.Window(parent, "TargetWindow", new(0.5f, 1), new(0.5f, 1), 0, Top, TargetFrameRules.WindowWidth, MobHeight, blocksTouches: true);
        Root.Owner.ActiveSelf = false;
        // Lets TargetWindowRef.Of find this window from the HUD's root, even while it is inactive.
        Root.Owner.Add<TargetWindowRef>(found => found.Window = this);
        Root.Owner.Add<PcWindowShownWatch>();
    }

    public UiRect Root { get; }
    /// <summary>
    /// LayOut points Name and Hp at the frame in use, so they change with the variant and are null
    /// before the first layout and for a target without a frame.
    /// </summary>
    public PcText? Name { get; private set; }
    public ZyrGauge? Hp { get; private set; }
    public bool Visible => Root.Owner is { Gone: false, IsActive: true };

    /// <summary>How far down the window reaches with all that hangs below it, in canvas units; 0 while it is hidden.</summary>
    public float Bottom => !Visible ? 0 : (Top + (hasActions ? ActionsTop + TargetActions.Height : height + buffs.Height)) * kit.Scale;

    /// <summary>Keeps the window away even while there is a target.</summary>
    public bool InterfaceHidden
    {
        get;
        set
        {
            field = value;
            // Turning the value off brings the window back only for a living target; after Hide
            // there is none, so it stays away.
            Root.Owner.ActiveSelf = !value && shown.Target.Lives();
        }
    }

    public Func<ZyrEntity, bool>? IsSelf { get; set; }

    /// <summary>Whether a monster shows as a structure.</summary>
    public Func<ZyrEntity, bool>? StructureLook { get; set; }
    public Func<ZyrEntity, TypeId>? TypeOf { get; set; }

    /// <summary>0 Chinese, 1 European, else none.</summary>
    public Func<ZyrEntity, int>? RaceOf { get; set; }

    /// <summary>The player closed the window.</summary>
    public Action? Closed { get; set; }

    /// <summary>Shows a target or what changed about it; null hides the window.</summary>
    public void Show(ZyrEntity? target, int myLevel)
    {
        if (!target.Lives())
        {
            Hide();
            return;
        }
        if (!isBuilt)
            Build();
        // Whatever should cause a new layout belongs in this snapshot. The old monster option is
        // part of it so that switching the option redraws the same target. Hit points are left out
        // because they are set below without a layout.
        var now = new Shown(target, VariantOf(target), target.DisplayName ?? target.Owner.Name, target.Level, target.Rarity, target.MonsterMark, myLevel,
            target.JobState, target.JobLevel, BrenxLookOptions.OldMonsterTarget);
        if (now != shown)
        {
            // Must come before LayOut, whose helpers read the name, variant and level from this
            // field.
            shown = now;
            LayOut(target);
        }
        Root.Owner.ActiveSelf = !InterfaceHidden;
        Hp?.SetFraction(TargetHp.Fraction(target.Hp, target.MaxHp));
        // The label belongs to the special monster's frame; other variants get an empty text.
        var left = now.Variant == Variant.SpecialMob && BrenxLookOptions.MonsterHpPercentShown ? BrenxLookOptions.MonsterHpPercentText(target.Hp, target.MaxHp) : null;
        percent.Text = left ?? "";
    }

    public void Hide()
    {
        // Forgetting the target makes the next Show lay out again even for the same one, and keeps
        // InterfaceHidden from reviving the window.
        shown = default;
        Root.Owner.ActiveSelf = false;
    }

    /// <param name="upper">Buffs.</param>
    /// <param name="lower">Curses.</param>
    public void SetBuffSlots(IReadOnlyList<BuffViewerSlotInfo> upper, IReadOnlyList<BuffViewerSlotInfo> lower)
    {
        if (!isBuilt)
        {
            // Empty lists before the first target are no reason to build the controls early.
            if (upper.Count + lower.Count == 0)
                return;
            Build();
        }
        buffs.Set(upper, lower);
        PlaceActions();
    }

    /// <summary>Once a frame: names may change while their owner is looked at.</summary>
    public void Tick()
    {
        if (!Visible || !shown.Target.Lives())
            return;
        // Only a display name that is set counts. Show then sees a different snapshot and lays out
        // anew, actions included, which is why the check of the actions is an alternative.
        if (shown.Target.DisplayName is { } name && name != shown.Name)
            Show(shown.Target, shown.MyLevel);
        else if (hasActions != HasActions(shown.Target))
            ShowActions(!hasActions);
    }

    void Build()
    {
        isBuilt = true;
        layout = PcLayoutBuilder.Build(Root, kit.Registry ?? new(static _ => null), "iftargetwindow.txt", "Create", kit.Resolve, kit.Scale);
        layout.MoveTo(0, 0);
        // The two player frames name their name and mark controls themselves, and pass 0 as the
        // bar width.
        player = new(layout, kit, "GDR_TW_PLAYERWND", "iftw_player.txt", "GDR_TWP_", "GDR_TWP_TEXT_NAME", "GDR_TW_KINDRED_MARK", 0);
        job = new(layout, kit, "GDR_TW_JOB_PLAYERWND", "iftw_jobplayer_trijob2.txt", "GDR_TWJP_", "GDR_TWJP_JOB_ALIAS", "GDR_TWJP_KINDRED_MARK", 0);
        mob = Frame("GDR_TW_SPECIALMOBWND", "iftw_specialmob.txt", "GDR_TWSM_", TargetFrameRules.CommonBarWidth);
        common = Frame("GDR_TW_COMMONENEMY", "iftw_commonenemy.txt", "GDR_TWCE_", TargetFrameRules.CommonBarWidth);
        fortress = Frame("GDR_TW_FORTRESSSTRUCTER", "iftw_fortressstructure.txt", "GDR_TWFS_", TargetFrameRules.FortressBarWidth);
        if (layout.ById.TryGetValue(100, out var unused))
            unused.Owner.ActiveSelf = false;
        // Sits inside the monster frame so that it is hidden with it, or directly in the window if
        // that frame has no controls.
        percent = PcLayoutBuilder.AddText(mob.Controls?.Root ?? Root, "", 194, 56, 80, 11, Alignment.MiddleLeft, Vector4.One, kit.Scale);
        percent.Rect.ParentRect!.Owner.Name = "MonsterPercentage";

        // The position 0, 0 is provisional, as LayOut moves the button each time.
        close = layout.Find("GDR_TW_CLOSE") ?? PcLayoutBuilder.Place(layout.Root, "GDR_TW_CLOSE", 0, 0, 16, 16, kit.Scale);
        // Hides first, so the handler of Closed already finds the window without a target.
        HudKit.MakeButton(close, PcLayoutBuilder.ClosePicture, () =>
        {
            Hide();
            Closed?.Invoke();
        });
        close.Owner.Index = int.MaxValue;
        PcLayoutBuilder.CloseTouch(close, kit.Scale);
        actions = BuildActions();
        buffs = new(Root, kit, HudRules.ViewerPerRowFor(TargetFrameRules.WindowWidth));

        // Derives the control names from the stem: "GDR_TWSM_" gives "GDR_TWSM_TEXT_ID" and
        // "GDR_TWSM_GEM".
        TargetFrame Frame(string control, string file, string stem, int barWidth) =>
            new(layout, kit, control, file, stem, stem + "TEXT_ID", stem + "GEM", barWidth);
    }

    /// <summary>
    /// A guard or structure outside the fortress window and a monster that looks like a structure
    /// both fall through to CommonEnemy. A monster in CommonEnemy therefore means a structure look,
    /// which LayOut and ShowCommon rely on.
    /// </summary>
    Variant VariantOf(ZyrEntity target) => target.Kind switch
    {
        SpawnKind.Guard or SpawnKind.Structure when TargetFrameRules.InFortressWindow(target.Kind, Type(target)) => Variant.Fortress,
        SpawnKind.Monster when !Handlers.Ask(StructureLook, target, false, "to tell a monster from a structure") => Variant.SpecialMob,
        SpawnKind.Player => BrenxLookOptions.JobWindowFor(target.JobState, BrenxLookOptions.OldCharacterTarget) ? Variant.JobPlayer : Variant.Player,
        SpawnKind.Portal => Variant.None,
        _ => Variant.CommonEnemy,
    };

    TypeId Type(ZyrEntity target) => Handlers.Ask(TypeOf, target, default, "to tell a target's type");

    void LayOut(ZyrEntity target)
    {
        // Only the chosen arm runs, so just one frame is filled, and its method returns the height
        // of the window.
        var (frame, tall) = shown.Variant switch
        {
            Variant.Player => (player, ShowPlayer(target)),
            Variant.JobPlayer => (job, ShowJobPlayer(target)),
            Variant.SpecialMob => (mob, ShowMonster(target)),
            Variant.CommonEnemy => (common, ShowCommon(target)),
            Variant.Fortress => (fortress, ShowFortress(target)),
            _ => ((TargetFrame?)null, PlayerHeight),
        };
        // With no frame chosen the comparison fails for all five, and all are hidden.
        foreach (var each in (ReadOnlySpan<TargetFrame>)[player, job, mob, common, fortress])
            each.Show(each == frame);
        (Name, Hp, height) = (frame?.Name, frame?.Hp, tall);
        kit.Size(layout.Root, TargetFrameRules.WindowWidth, height);
        kit.Move(close, TargetFrameRules.CloseX, TargetFrameRules.CloseY);
        // Needs the new height. Monsters that look like structures get no buffs.
        buffs.Place(height + TargetFrameRules.BuffViewerGap,
            TargetFrameRules.HasBuffViewer(target.Kind) && (shown.Variant, target.Kind) != (Variant.CommonEnemy, SpawnKind.Monster));
        ShowActions(HasActions(target));
    }

    int ShowPlayer(ZyrEntity target)
    {
        Write(player.Name, shown.Name);
        ShowRace(player, target);
        return PlayerHeight;
    }

    int ShowJobPlayer(ZyrEntity target)
    {
        Write(job.Name, JobSuitRules.TargetName(shown.Name));
        var race = ShowRace(job, target);
        // The one looked at before may have had a job.
        var hasJob = BrenxLookOptions.JobWindowFillsJob(target.JobState);
        // Show takes names without the frame's stem, while Find and Text below need the whole
        // name. This runs before the early return so that it also hides the controls.
        foreach (var control in new[] { "JOB_ICON", "JOB_GRADENAME", "JOB_GRADE" })
            job.Show(control, hasJob);
        if (!hasJob)
            return JobPlayerHeight;
        HudKit.SetPicture(job.Controls?.Find("GDR_TWJP_JOB_ICON"), JobSuitRules.TargetIcon(target.JobState));
        Write(job.Text("GDR_TWJP_JOB_GRADENAME"), kit.Text(JobSuitRules.TargetClassKey(target.JobState, race, target.JobLevel), ""));
        Write(job.Text("GDR_TWJP_JOB_GRADE"), JobSuitRules.TargetGrade(target.JobLevel, kit.Text("UIIT_STT_GRADE", "")));
        return JobPlayerHeight;
    }

    int ShowRace(TargetFrame frame, ZyrEntity target)
    {
        var race = Handlers.Ask(RaceOf, target, -1, "to tell a player's people");
        HudKit.SetPicture(frame.Gem, RaceSigns.Large(race));
        return race;
    }

    int ShowMonster(ZyrEntity target)
    {
        // One strength, from the monster's level against the player's, picks both the name's
        // colour and the gem.
        var strength = HudRules.LevelClass(target.Level, shown.MyLevel);
        var isOld = shown.OldMonster;
        var name = isOld && BrenxLookOptions.OldMonsterNameApplies(target.Rarity)
            ? BrenxLookOptions.OldMonsterName(shown.Name, kit.Text("UIIT_STT_LV_LEVEL", null), target.Level) : null;
        Write(mob.Name, name ?? shown.Name, HudRules.LevelColors[strength]);
        HudKit.SetPicture(mob.Gem, Pictures + HudRules.LevelGems[strength]);
        // Level 0 leaves the label empty; level 12 reads "Lv 12" whatever the device's language.
        Write(mob.Text("GDR_TWSM_LEVEL"), target.Level == 0 ? "" : string.Create(CultureInfo.InvariantCulture, $"Lv {target.Level}"));

        const int partyBit = 16;
        // Only mark 1 means a party monster; its rarity 3 is looked up as 3 + 16 = 19.
        var isParty = target.MonsterMark == 1;
        var icon = HudKit.SetPicture(mob.Controls?.Find("GDR_TWSM_ICON"), MonsterRarity.TargetIcon(target.Rarity));
        var word = mob.Text("GDR_TWSM_TEXT_LEV");
        Write(word, HudRules.RarityWord((byte)(target.Rarity + (isParty ? partyBit : 0)), kit.Resolve));
        // Has to follow the writing of the word, whose width it measures. Dividing by the scale
        // turns canvas units into layout units: 90 at scale 1.5 gives 60.
        HudRules.RarityPlace(MonsterRarity.Kind(target.Rarity), isParty, (int)MathF.Round((word?.PreferredWidth ?? 0) / kit.Scale), TargetFrameRules.WindowWidth,
            icon is { IsEnabled: true }, out var iconX, out var iconY, out var textX, out var textY);
        kit.Move(icon?.Rect, iconX, iconY);
        kit.Move(word?.Rect.ParentRect, textX, textY);
        // Runs for new looks too, with null, to undo the sizes that an old frame left behind.
        return FitMonster(isOld && BrenxLookOptions.OldMonsterLayoutApplies(target.Rarity, target.MonsterMark)
            ? BrenxLookOptions.OldMonsterFrameFor(target.Rarity) : null);
    }

    /// <param name="old">A frame of older versions.</param>
    int FitMonster(OldMonsterFrame? old)
    {
        var frameHeight = old?.Height ?? MobHeight;
        // The old frame counts V from the top and Area from the bottom. V0 = 0.25 and V1 = 0.5
        // give a part that starts at 0.5 and is 0.25 high.
        mob.Size(TargetFrameRules.WindowWidth, frameHeight, old is { } look ? new(look.U0, 1 - look.V1, look.U1 - look.U0, look.V1 - look.V0) : null);
        mob.SizeBar(old?.BarWidth ?? TargetFrameRules.CommonBarWidth, TargetFrameRules.BarHeight);
        // Without an old frame the comparison is null != false, which is true, so the control
        // shows.
        mob.Show("ICON", old?.RarityShown != false);
        mob.Show("TEXT_LEV", old?.RarityShown != false);
        mob.Show("LEVEL", old?.LevelShown != false);
        return frameHeight;
    }

    int ShowCommon(ZyrEntity target)
    {
        // A monster gets here only with a structure's look and takes the Cos frame without its
        // type being asked.
        var look = target.Kind == SpawnKind.Monster ? TargetCommonFrame.Cos : TargetFrameRules.CommonFrameOf(target.Kind, Type(target));
        var tall = TargetFrameRules.Height(look);
        common.Size(TargetFrameRules.WindowWidth, tall, PartOf(look));
        kit.Size(common.Name?.Rect.ParentRect, TargetFrameRules.IsShort(look) ? TargetFrameRules.ShortNameWidth : TargetFrameRules.NameWidth, TargetFrameRules.NameHeight);
        Write(common.Name, shown.Name);
        HudKit.SetPicture(common.Gem, Pictures + TargetFrameRules.Gem(target.Kind));
        // The combined bits are 0 only if both numbers are 0; such a target has no bar.
        common.ShowBar(TargetFrameRules.ShowsBar(look) && (target.MaxHp | target.Hp) != 0);
        return tall;
    }

    int ShowFortress(ZyrEntity target)
    {
        Write(fortress.Name, shown.Name);
        HudKit.SetPicture(fortress.Gem, Pictures + TargetFrameRules.Gem(target.Kind));
        fortress.Show("D_BUTTON", false);
        return TargetFrameRules.FortressHeight;
    }

    /// <summary>The part of the frames' picture; null for the layout's own.</summary>
    static Area? PartOf(TargetCommonFrame frame) => frame switch
    {
        TargetCommonFrame.Npc => new(0.7236f, 0.045f, 0.2305f, 0.0703f),
        TargetCommonFrame.Pet => new(0.492187f, 0.214844f, 0.230469f, 0.06836f),
        TargetCommonFrame.Cos => new(0.530273f, 0.900391f, 0.191407f, 0.099609f),
        TargetCommonFrame.Guard => new(0.723633f, 0.679687f, 0.230469f, 0.09961f),
        _ => null,
    };

    /// <summary>
    /// Sets the colour on each call, opaque white by default, so a label loses the colour of its
    /// last use. A missing label is skipped.
    /// </summary>
    static void Write(PcText? label, string? text, uint argb = uint.MaxValue)
    {
        if (label != null)
            (label.Text, label.Color) = (text ?? "", HudKit.Argb(argb));
    }
}

/// <summary>Finds the target window below the HUD's root.</summary>
public sealed class TargetWindowRef : Component
{
    public TargetWindow? Window { get; set; }

    /// <summary>
    /// Includes inactive objects because the window is inactive whenever nobody is selected.
    /// </summary>
    public static TargetWindow? Of(UiRect hud) => hud.Owner.GetBelow<TargetWindowRef>(inactiveToo: true)?.Window;
}
