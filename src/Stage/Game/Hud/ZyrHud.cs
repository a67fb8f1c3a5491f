using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Formats;
using ZyrMobile.Net;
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
    public const float Scale = 1.25f;

    // Height of the screen that the big controls were drawn for, in canvas units.
    const float DesignHeight = 810;

    // 0xAARRGGBB.
    const uint NoticeColor = 0xFFDBC99B;

    readonly UiRect root;
    float topRowBottom;

    ZyrHud(UiRect root, HudKit kit) => (this.root, Kit) = (root, kit);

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

    /// <summary>Where the line goes that is being submitted, and to whom if it is whispered.</summary>
    public ChatType ChatChannel { get; private set; } = ChatType.All;
    public string? ChatReceiver { get; private set; }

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

    /// <summary>Lower edge of the buttons at the screen's top right, in HUD units.</summary>
    public float TopRowBottom => topRowBottom / Scale;

    /// <summary>Left and upper edge of the same buttons, in canvas units.</summary>
    public float TopRowLeft { get; private set; }
    public float TopRowTop { get; private set; }

    /// <summary>Canvas units of one unit of the big controls.</summary>
    public float OriginUnit => root.Size.Y > 1 ? root.Size.Y / DesignHeight : 1;

    /// <summary>Makes all panels below one rectangle over the whole canvas.</summary>
    public static ZyrHud Build(UiRect canvas, HudActions on)
    {
        var root = ZyrUi.Fill(ZyrUi.Rect(canvas, "WorldHud"));
        var kit = new HudKit(Scale, SharedRegistry);
        var hud = new ZyrHud(root, kit)
        {
            PlayerInfo = new(root, kit),
            Target = new(root, kit, on.Whisper, on.Trade, on.Friend, on.Invite, on.Trace),
            SystemLog = new(root, kit),
            Joystick = ZyrJoystick.Create(root),
            Status = StatusBox.Create(root),
            Combat = CombatPanel.Build(root, Scale),
            Minimap = new(root),
            Alarms = ZyrAlarmGuides.Create(root, Scale),
        };
        hud.Chat = new(root, kit, line => hud.Submit(line, on.Chat)) { SystemLine = hud.SystemLog.Write };
        hud.ChatPanel = new(root, kit, hud.Chat);
        if (IconDrag.On(root) is { } drag)
            drag.Target = hud.Combat;
        PcResizeWatch.On(root).Resized += hud.Relayout;
        hud.Relayout();
        return hud;
    }

    /// <summary>Gives all texts of the HUD their source, also those that come later.</summary>
    public void UseTexts(Func<string, string?> text) => Kit.UseTexts(text);

    /// <summary>Changes to the layout around the combat panel.</summary>
    public void UseCombatPanel(ZyrUnderBar? bar) { }

    /// <summary>Once a frame.</summary>
    public void Tick() { }

    /// <summary>Places all panels anew.</summary>
    public void Relayout() => topRowBottom = 0;

    /// <param name="line">With the world's mark for its colour in front.</param>
    public void AddChat(string? line) { }

    /// <summary>Shows what somebody said.</summary>
    /// <param name="outgoing">The player whispered it to <paramref name="sender"/>.</param>
    public void AddChat(ChatType type, string? sender, string? text, bool outgoing = false) { }

    public void ShowNotice(string? text) => SystemLog?.Add(text, NoticeColor);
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
    public void ShowTarget(ZyrEntity? target) => Target?.Show(target, myLevel: 0);

    /// <param name="country">0 Chinese, 1 European.</param>
    public void SetMyRace(int country) => PlayerInfo?.SetRace(country);
    public void SetPartyLeader(bool leader) => PlayerInfo?.SetLeader(leader);
    public void SetPortrait(Texture? face) => PlayerInfo?.SetPortrait(face);

    bool Submit(string? line, Action<string> send)
    {
        var text = line?.Trim() ?? "";
        (ChatChannel, ChatReceiver) = (ChatType.All, null);
        if (!text.StartsWith('/'))
        {
            ChatChannel = ChatWindow.ParseChannel(text, out text, out var receiver);
            ChatReceiver = receiver;
        }
        if (text.Length == 0)
            return false;
        send(text);
        return true;
    }
}
