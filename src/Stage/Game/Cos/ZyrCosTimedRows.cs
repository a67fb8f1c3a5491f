using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What a pet has for a time only: a row for each with how long it lasts.</summary>
public sealed class ZyrCosTimedRows(WindowContext context, UiRect host)
{
    const string Layout = "ifcosinfoslot.txt";
    const int LabelId = 2, TimeId = 3, X = 26;

    readonly List<PcWindow> rows = new(2);

    /// <summary>Null hides a row; the next one takes its place.</summary>
    public void Show(string? skillTime, string? inventoryTime)
    {
        var shown = 0;
        Add("UIIT_STT_SKILL", "Skill", skillTime);
        Add("UIIT_STT_INVENTORY", "Inventory", inventoryTime);
        for (var i = 0; i < rows.Count; i++)
            rows[i].Root.Owner.ActiveSelf = i < shown;

        void Add(string key, string english, string? time)
        {
            if (time == null)
                return;
            if (shown == rows.Count)
            {
                rows.Add(context.Build(host, Layout));
                rows[shown].MoveTo(X, CosTimedJobs.RowY(shown));
            }
            Write(rows[shown], LabelId, context.Say(key, english));
            Write(rows[shown], TimeId, time);
            shown++;
        }
    }

    static void Write(PcWindow row, int id, string text) => row.ById.GetValueOrDefault(id)?.Owner.GetBelow<PcText>(inactiveToo: true)?.Text = text;
}
