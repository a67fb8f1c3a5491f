using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Stage.World;

/// <summary>NPCs that look different during an event.</summary>
public static class ZyrNpcLook
{
    /// <summary>Before its model is built; null for the usual look.</summary>
    public static EventNpcLookRow? Before(GameData data, SpawnedObject record) => null;

    /// <summary>Once it stands in the world.</summary>
    public static void After(GameData data, ZyrEntity entity, SpawnedObject record, EventNpcLookRow row) { }
}
