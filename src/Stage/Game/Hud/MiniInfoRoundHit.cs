namespace ZyrMobile.Stage.Game;

/// <summary>Lets a control be touched only within the circle that fits into it.</summary>
public sealed class MiniInfoRoundHit : Component, IHitFilter
{
    public bool IsHit(Vector2 screenPoint)
    {
        var rect = (UiRect)Transform;
        var area = rect.Area;
        return Vector2.Distance(rect.ToLocal(screenPoint), area.Center) <= Math.Min(area.Width, area.Height) / 2;
    }
}
