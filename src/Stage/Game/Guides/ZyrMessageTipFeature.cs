using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Tells a short tip now and then, while the player wants them.</summary>
public sealed class ZyrMessageTipFeature : WorldFeature
{
    public const float IntervalSeconds = 60;

    readonly MessageTipPicker picker = new();
    Task<MessageTipTable>? loading;
    MessageTipTable? table;
    string? last;
    float elapsed;

    public override void Tick(float deltaTime)
    {
        if (loading is { IsCompleted: true } done)
        {
            loading = null;
            table = done.IsCompletedSuccessfully ? done.Result : MessageTipTable.Empty;
            if (!done.IsCompletedSuccessfully)
                Log.Warning($"[ZyrMobile] message tips: {done.Exception?.GetBaseException().Message ?? "not loaded"}");
        }
        // Behind a window nobody would read it: it comes when that is closed.
        if (deltaTime <= 0 || (elapsed += deltaTime) < IntervalSeconds || OpenWindows.All.Length > 0)
            return;
        elapsed = 0;
        if (ZyrOptions.Get(OptionSet.GameIndex.GameGuide))
            ShowTip();
    }

    protected override void Attached()
    {
        elapsed = 0;
        loading = ZyrGameTables.Tips(World.Data);
    }

    protected override void Detached() => loading = null;

    void ShowTip()
    {
        var row = World.Me is { } me ? World.Data?.Characters?.Get(me.RefObjId) : null;
        var draw = Random.Shared.Next();
        var key = Pick(draw);
        // Nobody needs to hear the same twice in a row.
        if (key == last)
            key = Pick(draw + 1);
        last = key;
        if (key != null)
            World.SystemLine(table!.Text(key) ?? World.Data?.Names?.Get(key), SystemLineKind.Notice);

        string? Pick(int number) => picker.Pick(table, row != null, World.Me?.Level ?? 0, row?.Country ?? 0, number);
    }
}
