using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The player's own panel: name, level, vitals, experience and the berserk bar. Its layout knows no row of experience: the
/// panel is cut there, and what lies below moves down.
/// </summary>
public sealed partial class PlayerMiniInfo
{
    const string Pictures = @"interface\playerminiinfo\";
    const int NumberSize = 14;

    static readonly Vector4 levelColor = new(1, 217 / 255f, 83 / 255f, 1);

    readonly HudKit kit;
    readonly PcWindow controls;
    readonly PcText? hpText, mpText;
    readonly ZyrGauge exp;
    readonly Picture portrait;
    readonly MiniInfoStats stats;
    readonly MiniInfoBerserk berserk;
    readonly MiniInfoCaution hpCaution, mpCaution;
    readonly MiniInfoMark pk, fortress, grade;
    long hp = -1, maxHp = -1, mp = -1, maxMp = -1;

    public PlayerMiniInfo(UiRect parent, HudKit kit)
    {
        this.kit = kit;
        Root = BuildFrame(parent);
        Root.Owner.Add<PlayerMiniInfoRef>(found => found.Info = this);
        Root.Owner.Add<MiniInfoPress>().Pressed = () => SelfSelected?.Invoke();

        controls = PcLayoutBuilder.Build(Root, kit.Registry ?? new(static _ => null), "ifplayerminiinfo.txt", "Create", kit.Resolve, kit.Scale);
        controls.MoveTo(0, 0);
        HideUnused();
        Name = Caption("GDR_PMI_TXT_ID", 71, 4, 93, Vector4.One);
        Level = Caption("GDR_PMI_TXT_LEVEL", 168, 7, 37, levelColor);
        Name.Rect.ParentRect!.Owner.Add<ClipMask>(static mask => mask.SidesOnly = true);
        (Hp, hpText) = Gauge("HP", 25, HpColor);
        (Mp, mpText) = Gauge("MP", 41, MpColor);
        MakeRoomForExp();
        CutSelectRing();
        exp = MakeExpGauge();

        portrait = BuildPortrait(out var face);
        stats = new(controls, kit);
        berserk = new(controls, face);
        berserk.FaceButton.Clicked += () => Berserk?.Invoke();
        (pk, fortress, grade) = (new(controls.Find("GDR_PMI_PK"), kit.Scale), new(controls.Find("GDR_PMI_FORTRESS_INFO"), kit.Scale), new(controls.Find("GDR_PMI_BATTLE_GRADE"), kit.Scale));
        (hpCaution, mpCaution) = (new(controls.Find("GDR_PMI_EFFECT_HP")), new(controls.Find("GDR_PMI_EFFECT_MP")));
        BindButtons();
    }

    public UiRect Root { get; }

    /// <summary>Below it, while there is a war.</summary>
    public IEnumerable<UiRect> WarMarks => new[] { controls.Find("GDR_PMI_FORTRESS_INFO"), controls.Find("GDR_PMI_BATTLE_GRADE") }.OfType<UiRect>();

    /// <summary>What folds out below it.</summary>
    public UiRect Figures => stats.Root;

    public PcText? Name { get; }
    public PcText? Level { get; }
    public ZyrGauge? Hp { get; }
    public ZyrGauge? Mp { get; }

    /// <summary>The player tapped the panel, and so himself.</summary>
    public Action? SelfSelected { get; set; }

    /// <summary>The button for unspent stat points.</summary>
    public Action? OpenCharacter { get; set; }

    /// <summary>The face was tapped while the berserk bar is full.</summary>
    public Action? Berserk { get; set; }
    public Action? CharacterInfo { get; set; }

    /// <summary>Gives the berserk bar the look of a level.</summary>
    public void ChooseBerserkPictures(byte vuveLevel) => berserk.ChoosePictures(vuveLevel);

    public void SetStats(CharacterStats? stats, int level) => this.stats.Set(stats, level);
    public void SetStatPoints(int points) => Show("GDR_PMI_BTN_STATUP", points > 0);

    /// <summary>Shows how often the player killed others, if ever.</summary>
    public void SetPk(byte daily, ushort total, uint penalty, Func<string, string?>? texts) => pk.Set(HudRules.PkTooltip(daily, total, penalty, texts));

    /// <summary>Shows how the war for the guild's fortress stands; null while there is none.</summary>
    public void SetFortress(string? text) => fortress.Set(text);

    /// <summary>Shows the rank that the player has earned in a war.</summary>
    /// <param name="text">Null for none.</param>
    public void SetGrade(string? picture, string? text)
    {
        grade.Set(text);
        HudKit.SetPicture(grade.Control, picture, touchable: true);
    }

    /// <param name="points">Berserk points, 0 to 5.</param>
    public void SetVuve(byte points) => berserk.SetPoints(points);
    public void SetSelected(bool on) => Show("GDR_PMI_SELECT", on);

    /// <param name="country">0 Chinese, 1 European.</param>
    public void SetRace(int country)
    {
        var mark = HudKit.SetPicture(controls.Find("GDR_PMI_RACE_MARK"), RaceSigns.Large(country));
        Show("GDR_PMI_RACE_MARK", mark is { IsEnabled: true });
    }

    public void SetLeader(bool on) => Show("GDR_PMI_PARTY_LEADER", on);

    public void SetPortrait(Texture? face) => (portrait.Texture, portrait.IsEnabled) = (face, face != null);

    /// <param name="stepMs">Time until the bar loses its next point.</param>
    public void StartBerserk(int stepMs) => berserk.Start(stepMs);
    public void EndBerserk() => berserk.End();

    /// <summary>Once a frame, with the player's wishes for warnings.</summary>
    public void Tick(bool hpWarning, bool mpWarning, bool warningSound)
    {
        if (isOldBerserkBar != BrenxOldUi.OldZerkBar)
            PlaceBerserkBar(BrenxOldUi.OldZerkBar);
        var now = Clock.UnscaledTime;
        var begins = hpCaution.Update(hpWarning && HudRules.Caution(hp, maxHp), now) | mpCaution.Update(mpWarning && HudRules.Caution(mp, maxMp), now);
        if (begins && warningSound)
            ZyrAudio.Instance.PlaySound(InterfaceSounds.LowHealth);
        berserk.Tick(now);
    }

    void Show(string control, bool on)
    {
        if (controls.Find(control) is { } found)
            found.Owner.ActiveSelf = on;
    }

    void BindButtons()
    {
        if (controls.Find<Button>("GDR_PMI_BTN_CINFO") is { } info)
            info.Clicked += () =>
            {
                stats.Toggle();
                CharacterInfo?.Invoke();
            };
        if (controls.Find<Button>("GDR_PMI_BTN_STATUP") is { } statUp)
            statUp.Clicked += () => OpenCharacter?.Invoke();
    }

    PcText Caption(string control, float x, float y, float width, Vector4 color)
    {
        var label = controls.Find(control)?.Owner.GetBelow<PcText>(inactiveToo: true)
            ?? PcLayoutBuilder.AddText(Root, "", x, y, width, 15, Alignment.MiddleLeft, color, kit.Scale);
        HudKit.Shade(label);
        return label;
    }

    Picture BuildPortrait(out UiRect face)
    {
        face = controls.Find("GDR_PMI_PICTURE") ?? PcLayoutBuilder.Place(Root, "Picture", 15, 7, 48, 48, kit.Scale);
        // The layout's picture is only the form that the face is cut to.
        face.Owner.Get<Picture>()?.IsEnabled = false;
        face.Owner.Add<CircleMask>(static mask => mask.Shape = ZyrUiTextures.Get(Pictures + "pmi_face.ddj"));
        return ZyrUi.Fill(ZyrUi.Rect(face, "Face")).Owner.Add<Picture>(static picture => (picture.IsEnabled, picture.TakesTouches) = (false, false));
    }
}

/// <summary>Finds the player's own panel below the HUD's root.</summary>
public sealed class PlayerMiniInfoRef : Component
{
    public PlayerMiniInfo? Info { get; set; }
}
