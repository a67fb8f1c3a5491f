using ZyrMobile.Engine;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>Shows somebody as he looks now in a part of a window.</summary>
public sealed class ExchangePortrait : Component
{
    public ZyrEntity? Source { get; private set; }

    /// <summary>Makes the figure that stands in the picture.</summary>
    public Func<ZyrEntity, ZyrModel?>? Build { get; set; }

    /// <param name="source">Null shows nobody.</param>
    public void Show(ZyrEntity? source) => Source = source;
}
