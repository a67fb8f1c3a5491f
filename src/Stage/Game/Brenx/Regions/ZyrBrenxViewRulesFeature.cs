using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets the region around the player hold the camera and hide the icons that call him, and lets him look from as far as he likes where the server allows it.</summary>
/// <param name="mayZoomOut">The server allows it, and the player wants it.</param>
public sealed class ZyrBrenxViewRulesFeature(Func<bool>? mayZoomOut = null) : WorldFeature
{
    ZyrAlarmGuides? icons;

    public override void Tick(float deltaTime) => Apply(ZyrRegionViewFeature.Now, mayZoomOut?.Invoke() == true);

    protected override void Attached() => Tick(0);

    protected override void Detached() => Apply(default, zoomsOut: false);

    void Apply(in RegionViewProtocol.View view, bool zoomsOut)
    {
        ZyrCameraRig.InfiniteZoom = zoomsOut;
        ZyrOptions.SetRegionCamera(view.CameraMode);
        if (icons != World.AlarmGuides)
        {
            if (icons is { Gone: false })
                icons.SetRegionHidden(false);
            icons = World.AlarmGuides;
        }
        if (icons is { Gone: false })
            icons.SetRegionHidden(view.GuidesHidden);
    }
}
