namespace ZyrMobile.Stage.World;

/// <summary>NPCs that look different during an event.</summary>
public static class ZyrNpcLook
{
    /// <summary>Before its model is built; null for the usual look.</summary>
    public static EventNpcLookRow? Before(GameData data, SpawnedObject record)
    {
        if (record.Kind != SpawnKind.Npc || data.NpcLooks.Find(record.Ref?.CodeName) is not { } look)
            return null;
        EventNpcLook.Apply(record.Ref, look);
        return look;
    }

    /// <summary>Once it stands in the world.</summary>
    public static void After(GameData data, ZyrEntity entity, SpawnedObject record, EventNpcLookRow row)
    {
        if (row.NameHeight != 0)
            entity.NameHeight = NameplateRules.NameHeight(row.NameHeight, 100);
        entity.BaseScale = EventNpcLook.ModelScale(row);
        entity.SetYaw(EventNpcLook.Yaw(record.Angle, row));
        if (row.ScalePercent != 0)
            return;
        entity.DisplayName = "";
        entity.SetNameText("");
    }
}
