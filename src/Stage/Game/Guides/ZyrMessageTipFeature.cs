using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Tells a short tip now and then, while the player wants them.</summary>
public sealed class ZyrMessageTipFeature : WorldFeature
{
    public const float IntervalSeconds = 60;

    /// <summary>Keeps how many tips the player has been told: none comes again before all others, also after a new start.</summary>
    const string Known = "zyr.tips";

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
        var told = Preferences.Current.Get(Known, 0);
        if (picker.Pick(table, row != null, World.Me?.Level ?? 0, row?.Country ?? 0, told) is { } key)
            World.SystemLine(table!.Text(key) ?? World.Data?.Names?.Get(key), SystemLineKind.Notice);
        Preferences.Current.Set(Known, told + 1);
        Preferences.Current.SaveSoon();
    }
}
