namespace ZyrMobile.Stage.World;

/// <summary>Lets a rider lean as his mount does.</summary>
public static class ZyrLeanFrame
{
    public static void Copy(ZyrEntity from, ZyrEntity to) { }

    /// <param name="straighten">He stands upright again.</param>
    public static void Release(ZyrEntity entity, bool straighten) { }
    public static void Forget(ZyrEntity entity) { }
}
