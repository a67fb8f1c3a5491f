using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Stage.Game;

/// <summary>Tells a short tip now and then, while the player wants them.</summary>
public sealed class ZyrMessageTipFeature : WorldFeature
{
    public const float IntervalSeconds = 60;

    readonly MessageTipPicker picker = new();
    Task<MessageTipTable>? loading;
    MessageTipTable? table;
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
        if (deltaTime <= 0 || (elapsed += deltaTime) < IntervalSeconds)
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
        if (picker.Pick(table, row != null, World.Me?.Level ?? 0, row?.Country ?? 0, Random.Shared.Next()) is { } key)
            World.SystemLine(table!.Text(key) ?? World.Data?.Names?.Get(key), SystemLineKind.Notice);
    }
}
