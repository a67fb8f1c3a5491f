namespace ZyrMobile.Stage.Game;

/// <summary>A bar that carried icons can be dropped on.</summary>
public interface IIconDropTarget
{
    /// <summary>The bar's place at a point of the screen, or −1.</summary>
    int KeyAt(Vector2 screen);

    /// <summary>Puts an entry there; false when it doesn't belong there.</summary>
    bool Drop(int key, byte kind, uint data);
}

/// <summary>A bar that shows beforehand what a drop would do.</summary>
public interface IIconHoverTarget
{
    /// <returns>Whether a drop would be refused.</returns>
    bool Hover(Vector2 screen, byte kind, uint data);
    void HoverEnd();
}
