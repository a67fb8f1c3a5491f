using ZyrMobile.Effects;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The places for eight skills and four items around the attack button, with the weapon sets above. It only shows and
/// asks: what a tap or drop does is decided by the world.
/// </summary>
public sealed partial class CombatPanel : ISkillSlots, IIconDropTarget, IIconHoverTarget
{
    // Above a function button there are so many units to its upper edge.
    const float HalfButton = 34;
    const float MacroIcon = 58;
    const int PageFont = 26, LeastPageFont = 8;

    const string MacroOffPicture = @"interface\macro\macro_icon_hunting_off.ddj", MacroOnPicture = @"interface\macro\macro_icon_hunting_on.ddj",
        MacroSettingsPicture = @"interface\macro\mecro_0.ddj", OtherSettingsPicture = @"icon\etc\mecro_0.ddj";

    static readonly Vector4 plainGround = new(0, 0, 0, 0.4f);

    readonly float scale;
    readonly UiRect target, targetGround, targetIcon, page;
    readonly SpritePicture pageSign, hideSign;
    readonly PcText pageNumber;
    readonly FunctionButton hide, sleep;
    readonly MacroButton auto, autoSetting;
    (Sprite Off, Sprite On, Sprite Settings)? macroSigns;
    bool macroLoaded, macroShown, macroOn, hideOn;
    double macroSince;
    int shownPage = -1;
    float unit = 1;

    CombatPanel(UiRect hud, float scale)
    {
        this.scale = scale;
        Root = ZyrUi.Rect(hud, "Combat");
        Root.Hang(new(1, 0), default, default);
        Root.Owner.Add<PageWheel>(wheel => wheel.Panel = this);

        target = Touchable("SwitchTarget", round: true, () => On.SwitchTarget()).Rect;
        targetGround = Sign(target, "TargetBg", HudSprites.Get("function_button_hd") ?? HudSprites.Get("function_button")).Rect;
        targetIcon = Sign(target, "TargetIcon", HudSprites.Get("switch_target_hd") ?? HudSprites.Get("switch_target")).Rect;
        for (var i = 0; i < skills.Length; i++)
            skills[i] = MakeSkillSlot(i);
        page = Touchable("SkillPage", round: true, () => On.NextPage()).Rect;
        pageSign = Sign(page, "Icon", null);
        pageNumber = ZyrUi.Label(page, "", PageFont, Alignment.MiddleCenter, Vector4.One);
        pageNumber.Rect.Fill();
        pageNumber.Bold = true;
        pageNumber.Owner.Add<Outline>(static outline => outline.Color = new(0, 0, 0, 1));

        auto = MakeMacroButton("Auto", "auto_off", "Configure Auto-Hunt", () =>
        {
            // The second half of a double click doesn't stop what the first began; whoever clicks on means to.
            if (Input.Now - macroSince >= UiInput.TapPause)
                MacroToggled?.Invoke();
        });
        autoSetting = MakeMacroButton("AutoSetting", "auto_settings", "Macro", () => MacroSettingsTapped?.Invoke());
        hide = MakeFunctionButton("HideObject", HideObjectIcon.Get(false), () => On.HideObjectToggled());
        sleep = MakeFunctionButton("Sleep", SleepIcon.Get(), () => SleepTapped?.Invoke());
        hideSign = hide.Sign;
        for (var i = 0; i < items.Length; i++)
            items[i] = MakeItemSlot(i);
        WeaponSets = WeaponSetBar.Build(Root);
        Resize(1);
        SetPage(0);
    }

    /// <summary>Null when it fails: a <see cref="ZyrSkillBar"/> then stands in for it.</summary>
    public static CombatPanel? Build(UiRect hud, float scale)
    {
        try
        {
            return new(hud, scale);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] the combat panel could not be built", failure);
            hud.Owner.Find("Combat")?.Destroy();
            return null;
        }
    }

    public UiRect Root { get; }
    public WeaponSetBar? WeaponSets { get; }

    /// <summary>Each button and place; between them the world can be touched.</summary>
    public IEnumerable<UiRect> Controls => [.. RoundControls, .. skills.Select(static slot => slot.Frame), .. items.Select(static slot => slot.Rect), .. WeaponSets?.Frames ?? []];

    public UiRect[] RoundControls => [target, page, auto.Rect, autoSetting.Rect, hide.Rect, sleep.Rect];

    /// <summary>Upper edges of the panel and of its sleep button, in canvas units from the screen's bottom.</summary>
    public float Top => Math.Max(WeaponSets?.Top ?? 0, unit * (Math.Max(OriginHud.AutoSetting.FromBottom, OriginHud.HideObject.FromBottom) + HalfButton));
    public float SleepTop => unit * (OriginHud.Sleep.FromBottom + HalfButton);

    /// <summary>Left edge of its places, in canvas units from the screen's right.</summary>
    public float Left => unit * OriginHud.Skills.Max(static place => place.FromRight + place.Size / 2);

    public CombatActions On { get; set; } = CombatActions.None;

    /// <summary>Moves the view: gets units of the wheel, 120 a notch.</summary>
    public Action<float>? WheelTurned { get; set; }

    public Action? MacroToggled { get; set; }
    public Action? MacroSettingsTapped { get; set; }
    public Action? SleepTapped { get; set; }

    public void SetPage(int page)
    {
        page = Math.Max(0, page);
        if (page == shownPage)
            return;
        shownPage = page;
        pageSign.Sprite = HudSprites.Get(page > 0 ? "skill_page_2" : "skill_page_1");
        pageSign.IsEnabled = pageSign.Sprite != null;
        FitSign(pageSign);
        pageNumber.Text = pageSign.IsEnabled ? "" : page > 0 ? "2" : "1";
    }

    /// <summary>Shows the buttons of the automatic hunt, as far as the game has their pictures.</summary>
    public void SetMacro(bool shown, bool on)
    {
        if (shown && !macroLoaded)
        {
            macroLoaded = true;
            if (ZyrUiTextures.Sprite(MacroOffPicture) is { } offSign && ZyrUiTextures.Sprite(MacroOnPicture) is { } onSign &&
                (ZyrUiTextures.Sprite(MacroSettingsPicture) ?? ZyrUiTextures.Sprite(OtherSettingsPicture)) is { } settingsSign)
                macroSigns = (offSign, onSign, settingsSign);
        }
        var signs = shown ? macroSigns : null;
        if (macroShown == signs.HasValue && macroOn == on)
            return;
        (macroShown, macroOn, macroSince) = (signs.HasValue, on, Input.Now);
        auto.Show(on ? signs?.On : signs?.Off);
        autoSetting.Show(signs?.Settings);
    }

    public void SetHideObject(bool on)
    {
        if (on == hideOn)
            return;
        hideOn = on;
        hideSign.Sprite = HideObjectIcon.Get(on);
    }

    /// <param name="unit">Canvas units of one unit of the big controls.</param>
    public void Resize(float unit)
    {
        this.unit = unit = float.IsFinite(unit) && unit > 0 ? unit : 1;
        Place(target, OriginHud.Attack);
        var larger = unit * OriginHud.Attack.Size / OriginHud.SwitchTarget.Size;
        (targetGround.SizeDelta, targetIcon.SizeDelta) = (new(OriginHud.FunctionBackground * larger), new(OriginHud.SwitchTargetIcon * larger));
        for (var i = 0; i < skills.Length; i++)
        {
            Place(skills[i].Frame, OriginHud.Skills[i]);
            skills[i].Rect.SizeDelta = new(OriginHud.SkillIcon * unit);
            skills[i].Plus.Rect.SizeDelta = new(OriginHud.SkillAddIcon * unit);
            skills[i].ShownLink = int.MinValue;
        }
        Place(page, OriginHud.SkillPage);
        FitSign(pageSign);
        pageNumber.Size = Math.Max(LeastPageFont, (int)MathF.Round(unit * PageFont));
        foreach (var (button, at) in ((MacroButton, OriginHud.Place)[])[(auto, OriginHud.Auto), (autoSetting, OriginHud.AutoSetting)])
        {
            Place(button.Rect, at);
            button.Ground.Rect.SizeDelta = new(OriginHud.FunctionBackground * unit);
            FitSign(button.Sign);
            button.Frame.Rect.SizeDelta = button.Macro.Rect.SizeDelta = new(MacroIcon * unit);
        }
        foreach (var (button, at) in ((FunctionButton, OriginHud.Place)[])[(hide, OriginHud.HideObject), (sleep, OriginHud.Sleep)])
        {
            Place(button.Rect, at);
            button.Ground.Rect.SizeDelta = new(OriginHud.FunctionBackground * unit);
            button.Sign.Rect.SizeDelta = new(OriginHud.SwitchTargetIcon * unit);
        }
        for (var i = 0; i < items.Length; i++)
        {
            Place(items[i].Rect, OriginHud.Items[i]);
            items[i].Plus.Rect.SizeDelta = new(OriginHud.ItemAddIcon * unit);
        }
        WeaponSets?.Resize(unit);
    }

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        foreach (var slot in items)
            TickItem(slot);
        foreach (var slot in skills)
            TickSkill(slot);
    }

    // Places have a number each: 0 to 7 for skills, from 100 on for items, the weapon sets' own.
    const int ItemKeys = 100;

    public int KeyAt(Vector2 screen) => WeaponSets?.KeyAt(screen) is >= 0 and var set ? set
        : SkillAt(screen) is >= 0 and var skill ? skill
        : ItemSlotAt(screen) is >= 0 and var item ? ItemKeys + item : -1;

    public bool Drop(int key, byte kind, uint data) => key switch
    {
        >= WeaponSetBar.KeySecond and < WeaponSetBar.KeySecond + WeaponSetLayout.SetCount => On.WeaponDropped(key - WeaponSetBar.KeySecond, true, kind, data),
        >= WeaponSetBar.KeyMain and < WeaponSetBar.KeyMain + WeaponSetLayout.SetCount => On.WeaponDropped(key - WeaponSetBar.KeyMain, false, kind, data),
        >= ItemKeys and < ItemKeys + QuickItems.Count => DropItem(key - ItemKeys, kind, data),
        >= 0 and < SkillCount => On.SkillDropped(key, kind, data),
        _ => false,
    };

    public bool Hover(Vector2 screen, byte kind, uint data) => WeaponSets?.Hover(screen, kind, data) == true;
    public void HoverEnd() => WeaponSets?.HoverEnd();

    void Place(UiRect rect, OriginHud.Place at)
    {
        rect.AnchoredPosition = new Vector2(-at.FromRight, at.FromBottom) * unit;
        rect.SizeDelta = new(at.Size * unit);
    }

    // These have the size they were drawn in.
    void FitSign(SpritePicture sign)
    {
        if (sign.Sprite is { Part: var part })
            sign.Rect.SizeDelta = part.Size * unit;
    }

    (UiRect Rect, Button Button) Touchable(string name, bool round, Action tapped)
    {
        var rect = ZyrUi.Rect(Root, name);
        rect.AnchorMin = rect.AnchorMax = new(1, 0);
        return (rect, MakeTouchable(rect, tapped, round));
    }

    static Button MakeTouchable(UiRect rect, Action tapped, bool? round)
    {
        var touched = ZyrUi.Touchable(rect);
        var button = rect.Owner.Add<Button>(button => (button.Target, button.Transition) = (touched, Transition.None));
        button.Clicked += () => HudKit.Guard(tapped);
        if (round != null)
            PressFlash.Add(rect, round.Value);
        return button;
    }

    FunctionButton MakeFunctionButton(string name, Sprite sign, Action tapped)
    {
        var (rect, _) = Touchable(name, round: true, tapped);
        return new(rect, Ground(rect), Sign(rect, "Glyph", sign));
    }

    /// <param name="tip">What holding the button shows.</param>
    MacroButton MakeMacroButton(string name, string sign, string tip, Action tapped)
    {
        var rect = ZyrUi.Rect(Root, name);
        rect.AnchorMin = rect.AnchorMax = new(1, 0);
        var button = new MacroButton(rect, Ground(rect), Sign(rect, "Icon", HudSprites.Get(sign)),
            Sign(rect, "MacroFrame", HudSprites.Get("weapon_set_frame")), Sign(rect, "MacroIcon", null));
        button.Frame.IsEnabled = false;
        var hold = ControlTip.On(rect, () => macroShown ? tip : null, scale, blockClick: true)!;
        MakeTouchable(rect, () =>
        {
            if (!hold.TakeShown() && macroShown)
                tapped();
        }, round: null);
        button.Flash = PressFlash.Add(rect, round: true);
        return button;
    }

    /// <summary>What lies behind a sign; a shade where its picture is missing.</summary>
    static SpritePicture Ground(UiRect rect)
    {
        var ground = Sign(rect, "Bg", HudSprites.Get("function_button"));
        if (ground.Sprite == null)
            (ground.Color, ground.IsEnabled) = (plainGround, true);
        ground.Owner.Index = 0;
        return ground;
    }

    static SpritePicture Sign(UiRect rect, string name, Sprite? sprite) => ZyrUi.Centered(ZyrUi.Rect(rect, name), 0, 0).Owner.Add<SpritePicture>(sign =>
        (sign.Sprite, sign.TakesTouches, sign.IsEnabled) = (sprite, false, sprite != null));

    /// <summary>Over the panel, the wheel turns the page of skills, or moves the view as elsewhere: the player chooses.</summary>
    sealed class PageWheel : Component, IWheel
    {
        double turnedIn = double.MinValue;
        int way;

        public CombatPanel Panel { get; set; } = null!;

        public void Wheel(PointerEvent e)
        {
            if (e.Wheel.Y == 0)
                return;
            if (ZyrOptions.Current.WheelMode != OptionSet.WheelTurnsPages)
            {
                Panel.WheelTurned?.Invoke(e.Wheel.Y * CameraDistance.WheelNotch);
                return;
            }
            // There are two pages: the second notch of one move of the hand would take the first one back.
            var goesOn = Input.WheelSince == turnedIn && Math.Sign(e.Wheel.Y) == way;
            (turnedIn, way) = (Input.WheelSince, Math.Sign(e.Wheel.Y));
            if (!goesOn)
                HudKit.Guard(Panel.On.NextPage);
        }
    }

    record FunctionButton(UiRect Rect, SpritePicture Ground, SpritePicture Sign);

    /// <summary>A round button that becomes a square one with a picture of the game.</summary>
    sealed record MacroButton(UiRect Rect, SpritePicture Ground, SpritePicture Sign, SpritePicture Frame, SpritePicture Macro)
    {
        public PressFlash? Flash { get; set; }

        public void Show(Sprite? macro)
        {
            Ground.Owner.ActiveSelf = Sign.Owner.ActiveSelf = macro == null;
            Frame.IsEnabled = macro != null && Frame.Sprite != null;
            (Macro.Sprite, Macro.IsEnabled) = (macro, macro != null);
            Flash?.SetShape(round: macro == null, macro == null ? null : Frame.Rect);
        }
    }
}
