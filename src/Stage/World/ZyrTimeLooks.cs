using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.Net;
using ZyrMobile.Stage.Game;

namespace ZyrMobile.Stage.World;

/// <summary>Looks that show only at some hours: one set of effects lasts as long as the look, another marks its beginning and end.</summary>
public static class ZyrTimeLooks
{
    public static bool HasConditions(VisualChangeRow? row) =>
        row is { ConditionId: VisualChangeTable.ConditionTime } && (row.SkillName2 != null || row.SkillName3 != null);

    /// <returns>What lasts; null for nothing.</returns>
    public static ZyrSystemDeco? Attach(GameData data, ZyrEntity entity, VisualChangeRow row)
    {
        var lasting = ZyrSystemDeco.Start(data, entity, RowsOf(data, row.SkillName2), creator: false, startList: true, endAtOnce: false, null);
        ShowTurn(data, entity, row);
        return lasting;
    }

    /// <param name="quiet">Without the effects of its end.</param>
    public static void Detach(GameData data, ZyrEntity entity, VisualChangeRow row, ZyrSystemDeco? deco, bool quiet)
    {
        deco?.End(endList: !quiet);
        if (!quiet)
            ShowTurn(data, entity, row);
    }

    // Nobody ends these: they run out by themselves.
    static void ShowTurn(GameData data, ZyrEntity entity, VisualChangeRow row)
    {
        var rows = RowsOf(data, row.SkillName3);
        ZyrSystemDeco.RunList(data, entity, rows, SkillAniType.ActS, keep: true);
        ZyrSystemDeco.RunList(data, entity, rows, SkillAniType.ActL, keep: true);
    }

    static List<SkillEffectRow>? RowsOf(GameData data, string? set) => set == null ? null : data.Effects.Rows.GetValueOrDefault(set);
}
