using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Takes taps wherever nothing else does.</summary>
public sealed class LobbyTapArea : Component, IPointerDown, ITap
{
    /// <summary>Told the place on the screen.</summary>
    public event Action<Vector2>? Tapped;

    public static LobbyTapArea Create(UiRect parent, string name)
    {
        var rect = ZyrUi.Fill(ZyrUi.Rect(parent, name));
        rect.Owner.Add<Picture>(static clear => clear.Color = default);
        return rect.Owner.Add<LobbyTapArea>();
    }

    public void PointerDown(PointerEvent e) { }

    public void Tap(PointerEvent e) => Handlers.Run(Tapped, e.Position, "to answer a tap");
}

/// <summary>Tells of a press on its object and of every movement until the release.</summary>
public sealed class LobbyDrag : Component, IPointerDown, IDragReady, IDrag
{
    public Action<PointerEvent>? Dragged { get; set; }

    public void PointerDown(PointerEvent e) => Handlers.Run(Dragged, e, "to answer a press");
    public void DragReady(PointerEvent e) => e.UsesDragThreshold = false;
    public void Drag(PointerEvent e) => Handlers.Run(Dragged, e, "to answer a drag");
}
