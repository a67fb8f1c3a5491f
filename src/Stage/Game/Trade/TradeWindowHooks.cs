using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>Tells when its window is hidden, whoever hid it.</summary>
public sealed class TradeWindowHooks : Component
{
    public Action? Hidden { get; set; }

    public static TradeWindowHooks On(SceneObject window) => window.Get<TradeWindowHooks>() ?? window.Add<TradeWindowHooks>();

    protected override void Disabled() => Handlers.Run(Hidden, "after it was hidden");
}
