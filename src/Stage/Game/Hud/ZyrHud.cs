using System.Globalization;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Everything that lies over the world: makes and places all panels. Only the world holds it; features reach it through
/// the world's services.
/// </summary>
public sealed partial class ZyrHud
{
    /// <summary>Canvas units of a HUD unit.</summary>
    public const float Scale = ZyrUi.WorldScale;

    // Canvas units.
    const float ChatGap = 10, SystemLogBelowSleep = 50;

    // HUD units: beside the target's window stands the arrow that opens more about him.
    const float TargetSide = 10;

    // Units of the big controls.
    const float ChatBesideStick = 104;

    /// <summary>Of a round button's width: what only touches the corners around it doesn't cover it.</summary>
    const float RoundShare = 0.85f;

    readonly UiRect root;
    readonly HudActions on;
    ZyrUnderBar? bar;
    string? levelSeen;
    int myLevel;

    ZyrHud(UiRect root, HudKit kit, HudActions on) => (this.root, Kit, this.on) = (root, kit, on);

    /// <summary>The layouts that all windows of the world are built from.</summary>
    public static InterfaceRegistry SharedRegistry => InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia);

    /// <summary>Parent of every HUD panel and world window.</summary>
    public SceneObject Root => root.Owner;
    public HudKit Kit { get; }

    public PlayerMiniInfo? PlayerInfo { get; private set; }
    public TargetWindow? Target { get; private set; }
    public ChatWindow? Chat { get; private set; }
    public ChatPanel? ChatPanel { get; private set; }
    public SystemMessages? SystemLog { get; private set; }
    public ZyrJoystick? Joystick { get; private set; }
    public StatusBox? Status { get; private set; }
    public CombatPanel? Combat { get; private set; }
    public ZyrMinimap? Minimap { get; private set; }
    public ZyrAlarmGuides? Alarms { get; private set; }
    public NotifyBar? NoticeBar { get; private set; }
    public NotifyBar? Warning { get; private set; }
    public NotifyBar? QuestBar { get; private set; }

    /// <summary>Covers the world during teleports.</summary>
    public SceneObject? LoadingPanel { get; private set; }
    public SceneObject? TargetFrame => Target?.Root.Owner;

    /// <summary>The player's name.</summary>
    public PcText? Title => PlayerInfo?.Name;

    /// <summary>The player's level as digits; the panel takes it from here.</summary>
    public PcText? Level { get; private set; }
    public ZyrGauge? MyHp => PlayerInfo?.Hp;
    public ZyrGauge? MyMp => PlayerInfo?.Mp;
    public PcText? TargetName => Target?.Name;
    public ZyrGauge? TargetHp => Target?.Hp;
    public InputField? ChatInput => ChatPanel?.Input;

    public Action? TargetClosed
    {
        get => Target?.Closed;
        set
        {
            if (Target != null)
                Target.Closed = value;
        }
    }

    public Func<ZyrEntity, int>? TargetRaceOf
    {
        get => Target?.RaceOf;
        set
        {
            if (Target != null)
                Target.RaceOf = value;
        }
    }

    /// <summary>Who gets which place on the screen.</summary>
    public ScreenSpace Space => ScreenSpace.Of(root);

    /// <summary>Canvas units of one unit of the big controls.</summary>
    public float OriginUnit => OriginHud.Unit(root.Size.X, root.Size.Y);

    /// <summary>Makes all panels below one rectangle over the whole canvas.</summary>
    public static ZyrHud Build(UiRect canvas, HudActions on)
    {
        var root = ZyrUi.Fill(ZyrUi.Rect(canvas, "WorldHud"));
        var kit = new HudKit(Scale, SharedRegistry);
        var hud = new ZyrHud(root, kit, on)
        {
            PlayerInfo = new(root, kit),
            Target = new(root, kit, on.Whisper, on.Trade, on.Friend, on.Invite, on.Trace),
            Level = ZyrUi.Label(root, "", 12, Alignment.MiddleLeft, Vector4.One),
        };
        hud.Level.Owner.ActiveSelf = false;
        hud.Chat = new(kit, on.Chat);
        hud.ChatPanel = new(root, kit, hud.Chat);
        hud.SystemLog = new(root, kit);
        hud.Chat.SystemLine = hud.SystemLog.Write;
        (hud.NoticeBar, hud.Warning, hud.QuestBar) =
            (NotifyBar.Build(root, kit, NotifyKind.Notice), NotifyBar.Build(root, kit, NotifyKind.Warning), NotifyBar.Build(root, kit, NotifyKind.Quest));
        hud.Joystick = ZyrJoystick.Create(root);
        hud.Status = StatusBox.Create(root);
        hud.Combat = CombatPanel.Build(root, Scale);
        IconDrag.On(root)!.Target = hud.Combat;
        hud.Minimap = new(root);
        hud.Alarms = ZyrAlarmGuides.Create(root, Scale);
        hud.LoadingPanel = MakeLoadingPanel(root);
        hud.ClaimPlaces();
        PcResizeWatch.On(root).Resized += hud.Relayout;
        hud.Relayout();
        return hud;
    }

    /// <summary>Gives all texts of the HUD their source, also those that come later.</summary>
    public void UseTexts(Func<string, string?> text) => Kit.UseTexts(text);

    /// <summary>Makes the buttons at the top: around the combat panel they open the bag and the menu.</summary>
    public void UseCombatPanel(ZyrUnderBar? bar)
    {
        if (root.Owner.Gone || this.bar != null)
            return;
        if (bar == null || Combat == null)
        {
            MakeIcons();
            return;
        }
        this.bar = bar;
        bar.MoveMenu(root, 0, 0);
        bar.UsePhoneMenu();
        IconDrag.On(root)!.Target = Combat;
        MakeTopRow(bar);
        Relayout();
    }

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        ReadLevel();
        Chat?.TickLock();
        ChatPanel?.Tick();
        Target?.Tick();
    }

    /// <summary>Places all panels anew.</summary>
    public void Relayout()
    {
        if (root.Owner.Gone || Joystick == null)
            return;
        var (size, unit) = (root.Size, OriginUnit);
        Minimap?.Layout(size.Y);
        Joystick.Resize(unit);
        Status?.Resize(unit);
        Combat?.Resize(unit);
        PlaceTopRow(unit);

        var chatLeft = unit * (OriginHud.JoystickDefault(OriginHud.DesignHeight).X + ChatBesideStick) + ChatGap;
        ChatPanel?.PlaceCompact(chatLeft, (Status?.Top ?? 0) + 2, size.X, size.X - (Combat?.Left ?? 0) - ChatGap);
        ChatPanel?.Relayout(size.X);
        if (SystemLog == null)
            return;
        var (sets, lowest, sleep) = (Combat?.WeaponSets, Combat?.WeaponSets?.FrameTop ?? Combat?.Top ?? 0, Combat == null ? 0 : Combat.SleepTop + SystemPanelRules.CompactLayout.GapAboveButtons * Scale);
        SystemLog.Place(Math.Max(lowest, sleep - SystemLogBelowSleep), size.Y, sets?.FrameLeft ?? 0, Math.Max(lowest, sleep));
        SystemLog.Relayout(size.X);
    }

    /// <param name="line">With the world's mark for its colour in front.</param>
    public void AddChat(string? line)
    {
        if (!string.IsNullOrEmpty(line))
            Chat?.Add(HudRules.SplitWorldLine(line, out var text, out var argb), text, argb);
    }

    /// <summary>Shows what somebody said.</summary>
    /// <param name="outgoing">The player whispered it to <paramref name="sender"/>.</param>
    public void AddChat(ChatType type, string? sender, string? text, bool outgoing = false, ChatLineStyle style = default)
    {
        if (Chat == null)
            return;
        var line = HudRules.FormatChat(type, sender, text, outgoing, Kit.Resolve, out var argb, out var routed);
        Chat.Add(routed, line, argb, style);
        if (type == ChatType.Private)
            Chat.NoteWhisper(sender);
    }

    public void ShowNotice(string? text) => SystemLog?.Add(text, SystemMessageRules.ColorSystem);
    public void ShowWarning(string? text) => ShowNotify(NotifyKind.Warning, text);

    public void ShowNotify(NotifyKind kind, string? text)
    {
        var bar = kind switch { NotifyKind.Notice => NoticeBar, NotifyKind.Quest => QuestBar, _ => Warning };
        bar?.Show(text);
    }

    /// <summary>Adds a system message with the colour and filter of its type.</summary>
    public void ShowSystemMessage(string? text, byte lineType) => SystemLog?.Write(text, lineType);
    public void ShowSystemMessage(string? text, uint argb) => SystemLog?.Add(text, argb);

    /// <summary>Shows the player's target or what changed about it; null hides the window.</summary>
    public void ShowTarget(ZyrEntity? target)
    {
        ReadLevel();
        Target?.Show(target, myLevel);
    }

    /// <param name="country">0 Chinese, 1 European.</param>
    public void SetMyRace(int country) => PlayerInfo?.SetRace(country);

    public void ShowMe(Myself my)
    {
        Title?.Text = my.Character.Name ?? "";
        Level?.Write($"{my.Character.Level}");
        MyHp?.Set(my.Hp, my.MaxHp, showNumbers: true);
        MyMp?.Set(my.Mp, my.MaxMp, showNumbers: true);
        PlayerInfo?.SetVitals(my.Hp, my.MaxHp, my.Mp, my.MaxMp);
    }

    public void SetPortrait(Texture? face) => PlayerInfo?.SetPortrait(face);

    void ReadLevel()
    {
        if (Level is not { Gone: false, Text: var now } || now == levelSeen)
            return;
        levelSeen = now;
        _ = int.TryParse(now, NumberStyles.Integer, CultureInfo.InvariantCulture, out myLevel);
        PlayerInfo?.Level?.Text = myLevel >= 1 ? $"Lv {myLevel}" : now;
    }

    void ClaimPlaces()
    {
        Space.Claim(ScreenPlace.Stick, Joystick!.Base);
        Space.Claim(ScreenPlace.Stick, (UiRect)Status!.Transform);
        foreach (var control in Combat?.Controls ?? [])
            Space.Claim(ScreenPlace.Attack, control, Combat!.RoundControls.Contains(control) ? () => control.Size * RoundShare : null);
        Space.Claim(ScreenPlace.Vitals, PlayerInfo!.Root);
        foreach (var mark in PlayerInfo.WarMarks)
            Space.Claim(ScreenPlace.Vitals, mark);
        Space.Claim(ScreenPlace.Figures, PlayerInfo.Figures);
        Space.Claim(ScreenPlace.Minimap, Minimap!.Root, static () => ZyrMinimap.Room);
        Space.Claim(ScreenPlace.Target, Target!.Root, () => new(Target.Root.Size.X + 2 * TargetSide * Scale, Math.Max(Target.Root.Size.Y, Target.Bottom - TargetWindow.Top * Scale))).IsKept = true;
        Space.Claim(ScreenPlace.AlarmIcons, (UiRect)Alarms!.Transform);
        Space.Claim(ScreenPlace.Chat, ChatPanel!.CompactRoot);
        Space.Claim(ScreenPlace.Messages, SystemLog!.Root);
    }

    static SceneObject MakeLoadingPanel(UiRect root)
    {
        var panel = ZyrUi.Fill(ZyrUi.Rect(root, "Loading"));
        panel.Owner.ActiveSelf = false;
        panel.Owner.Add<Picture>(static ground => ground.Color = new(0, 0, 0, 1));
        ZyrUi.Rect(panel, "Art").Owner.Add<LoadingArt>();
        var text = ZyrUi.Label(panel, "Loading…", 34, Alignment.LowerCenter, ZyrUi.Gold);
        ZyrUi.Anchor(text.Rect, Vector2.Zero, new(1, 0), new(0, 30), new(0, 90));
        ZyrUi.Shade(text);
        return panel.Owner;
    }

    /// <summary>A large picture, which most players don't need before their first teleport.</summary>
    sealed class LoadingArt : Component
    {
        protected override void Enabled()
        {
            if (Owner.Get<Picture>() != null || ZyrUiTextures.Get(@"interface\loading\loading_default.ddj") is not { } art)
                return;
            Owner.Add<Picture>(shown => (shown.Texture, shown.TakesTouches) = (art, false));
            Owner.Add<CoverParent>(cover => cover.Aspect = (float)art.Width / art.Height);
        }
    }
}
