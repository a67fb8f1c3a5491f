using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows whom the player selected, and what one can do with another player.</summary>
public sealed class TargetWindow
{
    public TargetWindow(UiRect parent, HudKit kit, Action? whisper, Action? trade, Action? friend, Action? invite, Action? trace)
    {
        Root = ZyrUi.Rect(parent, "TargetWindow");
        Root.Owner.ActiveSelf = false;
        Root.Owner.Add<TargetWindowRef>(found => found.Window = this);
    }

    public UiRect Root { get; }
    public PcText? Name { get; private set; }
    public ZyrGauge? Hp { get; private set; }
    public bool Visible => Root.Owner is { Gone: false, IsActive: true };

    /// <summary>Keeps the window away even while there is a target.</summary>
    public bool InterfaceHidden { get; set; }

    public Func<ZyrEntity, bool>? IsSelf { get; set; }

    /// <summary>Whether a monster shows as a structure.</summary>
    public Func<ZyrEntity, bool>? StructureLook { get; set; }
    public Func<ZyrEntity, TypeId>? TypeOf { get; set; }

    /// <summary>0 Chinese, 1 European, else none.</summary>
    public Func<ZyrEntity, int>? RaceOf { get; set; }

    /// <summary>The player closed the window.</summary>
    public Action? Closed { get; set; }

    /// <summary>Shows a target or what changed about it; null hides the window.</summary>
    public void Show(ZyrEntity? target, int myLevel) { }
    public void Hide() => Root.Owner.ActiveSelf = false;

    /// <param name="upper">Buffs.</param>
    /// <param name="lower">Curses.</param>
    public void SetBuffSlots(IReadOnlyList<BuffViewerSlotInfo> upper, IReadOnlyList<BuffViewerSlotInfo> lower) { }
    public void Tick() { }
}

/// <summary>Finds the target window below the HUD's root.</summary>
public sealed class TargetWindowRef : Component
{
    public TargetWindow? Window { get; set; }
}
