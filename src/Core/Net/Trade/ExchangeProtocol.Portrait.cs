namespace ZyrMobile.Net;

// How near the faces of both sides are shown.
public static partial class ExchangeProtocol
{
    // The head of a grown person and where his portrait's camera stands, in units of the model.
    const float HeadHeight = 17, PortraitDistance = -25, LeastHeadHeight = 0.001f;

    /// <summary>Where a model stands before the portrait's camera, by the height of its head.</summary>
    public static bool PortraitOffset(float headY, out float y, out float z)
    {
        (y, z) = (0, 0);
        if (!(headY > LeastHeadHeight) || float.IsInfinity(headY))
            return false;
        (y, z) = (headY / -HeadHeight * (headY * 0.5f), HeadHeight / headY * PortraitDistance);
        return true;
    }
}
