using ZyrMobile.Stage.Game;

namespace ZyrMobile.Stage.World;

/// <summary>Effects of pieces that are worn only at some hours: one lasts as long as the piece, another shows that it comes or goes.</summary>
public static class ZyrTimeLooks
{
    public static bool HasConditions(VisualChangeRow? row) =>
        row is { ConditionId: VisualChangeTable.ConditionTime } && (row.SkillName2 ?? row.SkillName3) != null;

    /// <returns>The one that lasts.</returns>
    public static ZyrSystemDeco? Attach(GameData data, ZyrEntity entity, VisualChangeRow row)
    {
        var lasting = ZyrSystemDeco.StartSet(data, entity, row.SkillName2);
        ShowChange(data, entity, row);
        return lasting;
    }

    /// <param name="quiet">Without the effects of its end.</param>
    public static void Detach(GameData data, ZyrEntity entity, VisualChangeRow row, ZyrSystemDeco? deco, bool quiet)
    {
        deco?.End(endList: !quiet);
        if (!quiet)
            ShowChange(data, entity, row);
    }

    static void ShowChange(GameData data, ZyrEntity entity, VisualChangeRow row) =>
        ZyrSystemDeco.StartSet(data, entity, row.SkillName3, endAtOnce: true);
}
