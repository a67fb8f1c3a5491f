using KestravaSecurityApi;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows who does how much damage to a great monster, and beside the target's window a button that folds the board.</summary>
public sealed class ZyrDamageCounterFeature : WorldFeature
{
    // HUD units: from the upper edge of the target's window, and between it or the board and the button.
    const int ButtonTop = 9, ButtonGap = 2, BoardGap = 4;

    // The board's: right of the screen's middle, and from its upper edge.
    const int CenterShift = 240, Top = 10;

    // Degrees of the button's chevron.
    const int TowardsBoard = 90, AwayFromBoard = 270;

    readonly DamageCounterUpdate update = new();
    ZyrDamageCounterWindow? window;
    FoldPill? button;
    TargetWindow? target;
    uint targetUid, lastTarget;

    /// <summary>In the world: whose damage the board shows; 0 for a past fight.</summary>
    uint counted;

    /// <summary>Shows who killed a monster some time ago.</summary>
    public void ShowKill(IReadOnlyList<DamageCounterRow> rows)
    {
        if (EnsureWindow() is not { } board)
            return;
        counted = 0;
        board.FillKill(rows);
        board.End();
        Show(board);
    }

    public override void Tick(float deltaTime)
    {
        if (window == null)
            return;
        window.Tick(Clock.Real);
        PlaceButton(window);
    }

    protected override void Attached()
    {
        On(DamageCounterProtocol.Opcode, OnPacket);
        Listen(() => World.TargetChanged += OnTargetChanged, () => World.TargetChanged -= OnTargetChanged);
    }

    protected override void Detached()
    {
        window?.Dispose();
        button?.Root.Owner.Destroy();
        (window, button, target) = (null, null, null);
    }

    void OnPacket(Packet packet)
    {
        if (!DamageCounterProtocol.TryRead(packet, update) || EnsureWindow() is not { } board)
            return;
        counted = update.MonsterUid;
        board.Fill(update);
        if (DamageCounterProtocol.Restarts(update))
            board.End();
        board.Open(DamageCounterProtocol.HideAfterMs(update), Clock.Real);
        // F12 brings it back with the rest.
        if (World.InterfaceHidden && board.Root is { Owner.ActiveSelf: true } root)
            root.Owner.Veiled = true;
    }

    void OnTargetChanged(ZyrEntity? entity)
    {
        targetUid = entity?.UniqueId ?? 0;
        if (targetUid == 0 || targetUid == lastTarget)
            return;
        lastTarget = targetUid;
        window?.End();
    }

    ZyrDamageCounterWindow? EnsureWindow()
    {
        if (window != null || World.Windows() is not { } context)
            return window;
        target = TargetWindowRef.Of(context.Root);
        return window = new(new() { Root = context.Root, Layouts = context.Layouts, Text = context.Text, Scale = BrenxUi.BoardScale(context.Root), Data = context.Data }, FirstPlace)
        {
            IsLive = () => counted != 0 && !update.Dead,
            SideRoom = (ButtonGap + FoldPill.TouchHeight) * World.HudScale,
        };
    }

    // Right of the target's window, which moves aside for the player's buffs.
    Vector2 FirstPlace(float width)
    {
        var (hud, gap) = (World.HudRoot!, BoardGap * World.HudScale);
        var left = Math.Max((hud.Size.X - width) / 2 + CenterShift * BrenxUi.BoardScale(hud), (target?.Root.AreaIn(hud).Right - hud.Area.Left ?? hud.Size.X / 2) + gap);
        return new(left, Top * BrenxUi.BoardScale(hud));
    }

    static void Show(ZyrDamageCounterWindow board)
    {
        if (board.Folded)
            board.SetFolded(false);
        board.Open(DamageCounterProtocol.LiveHideMs, Clock.Real);
    }

    void OnButton()
    {
        if (window is not { } board)
            return;
        if (board.Running)
            board.SetFolded(!board.Folded);
        else
            Show(board);
    }

    void PlaceButton(ZyrDamageCounterWindow board)
    {
        if (counted == 0 || counted != targetUid || target is not { Visible: true })
        {
            button?.Root.Owner.ActiveSelf = false;
            return;
        }
        var (hud, scale) = (World.HudRoot!, World.HudScale);
        button ??= new(hud, "Damage counter button", scale, OnButton, upright: true, pill: FoldPill.DarkColor, chevron: Vector4.One);
        var root = button.Root;
        root.Owner.KeepActive(true);
        var beside = board.IsOpen;
        if (button.Turned != (beside ? AwayFromBoard : TowardsBoard))
        {
            button.Turn(beside ? AwayFromBoard : TowardsBoard);
            root.Owner.Index = int.MaxValue;
        }
        var area = (beside ? board.Root! : target.Root).AreaIn(hud);
        var at = new Vector2(area.Right + ButtonGap * scale, beside ? (area.Top + area.Bottom) / 2 : area.Top - ButtonTop * scale) - (hud.Area.Min + hud.Size / 2);
        (root.AnchorMin, root.AnchorMax, root.Pivot) = (new(0.5f), new(0.5f), new(0, beside ? 0.5f : 1));
        root.AnchoredPosition = PcLayoutBuilder.Snap(at);
    }
}
