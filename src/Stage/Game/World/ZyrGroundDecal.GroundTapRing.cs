namespace ZyrMobile.Stage.Game;

// The ring where the player tapped the ground. It stays until he selects somebody, taps elsewhere or walks without a goal.
public sealed partial class ZyrGroundDecal
{
    public void ShowAt(Vector3 point)
    {
        if (float.IsFinite(point.X + point.Y + point.Z))
            (followed, Point, Frame, Visible) = (null, point, FrameGround, true);
    }
}
