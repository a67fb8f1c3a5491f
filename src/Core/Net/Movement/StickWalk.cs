namespace ZyrMobile.Net;

/// <summary>Turns the stick into walking by direction.</summary>
public sealed class StickWalk
{
    /// <summary>A tap on the ground takes over.</summary>
    public void ClickedGround() { }

    public void Reset() { }
}
