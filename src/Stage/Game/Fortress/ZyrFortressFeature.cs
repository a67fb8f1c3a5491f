using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What the people of a fortress do for the guild that holds it, and what others ask about fortresses.</summary>
public sealed partial class ZyrFortressFeature(Func<ZyrPagesFeature?> pages, Func<ZyrWorldMapFeature?> maps) : WorldFeature
{
    readonly AwaitedAnswer reply = new(ZyrConnection.AnswerSeconds);

    /// <summary>The request that <see cref="reply"/> is for.</summary>
    FortressRequest? awaited;
    FortressNpcData? data;
    WindowContext? windows;
    FortressBoxes? boxes;
    FortressTaxWindow? tax;
    FortressBusinessWindow? business;
    FortressWarApplyWindow? warApply;
    FortressMakeItemWindow? makeItem;
    FortressMapWindow? map;
    GuildIntroWindow? intro;
    GuildGpHistoryWindow? history;

    public static ZyrFortressFeature? Current { get; private set; }

    /// <summary>The services of all fortresses, read when they are first asked for.</summary>
    public FortressNpcData Data => data ??= LoadData();

    /// <summary>What asks before something is done in a fortress.</summary>
    internal FortressBoxes? Boxes => boxes ??= Make(context => new FortressBoxes(context));

    internal WorldServices Services => World;

    /// <summary>Null while there is nothing to show windows on.</summary>
    internal WindowContext? Windows => windows ??= World.Windows(key => LobbyText.Clean(World.Text(key, "")));

    /// <summary>The maps, and what is known of the structures on them.</summary>
    internal ZyrWorldMapFeature? Maps => maps();

    FortressMapWindow? Map => map ??= Make(context => new FortressMapWindow(context, this));

    GameWindow?[] All => [tax, business, warApply, makeItem, map, intro, history];

    public override void Tick(float deltaTime) => map?.Tick();

    /// <summary>Shows who spent what of the guild's points.</summary>
    public void ShowGpHistory(IReadOnlyList<GpHistoryRow> rows) => (history ??= Make(context => new GuildGpHistoryWindow(context)))?.Show(rows);

    /// <summary>Much of it costs gold and the guild's points each time: whoever asks for the same again before the answer doesn't pay twice.</summary>
    public void Send(FortressRequest request)
    {
        if (reply.IsPending && request == awaited)
            return;
        reply.Answered();
        reply.Asked();
        awaited = request with { };
        World.Send(request.ToPacket());
    }

    internal string Text(string key, string fallback) => LobbyText.Clean(World.Text(key, fallback));

    /// <summary>The same with its colours and bold letters, for questions; a text that the game lacks is its key.</summary>
    internal string Marked(string key) => World.Text(key, key)!.Replace("\r", "", StringComparison.Ordinal).Replace("\\n", "\n", StringComparison.Ordinal);

    internal void Say(string key, string fallback, params object?[] values) => World.SystemLine(FortressText.Format(Text(key, fallback), values), SystemLineKind.Plain);

    protected override void Attached()
    {
        Current = this;
        On(FortressNpc.Answer, OnAnswer);
        Listen(() => World.Teleported += CloseAll, () => World.Teleported -= CloseAll);
        if (World.NpcWindow is { } talk)
            JoinTalk(talk);
        if (World.MainPopup is { } popup)
            Listen(() => popup.FortressState = ItemState, () => popup.FortressState = null);
    }

    protected override void Detached()
    {
        foreach (var window in All)
            window?.Dispose();
        boxes?.Dispose();
        (tax, business, warApply, makeItem, map, intro, history, boxes, windows, awaited) = (null, null, null, null, null, null, null, null, null, null);
        Current = null;
    }

    T? Make<T>(Func<WindowContext, T> make) where T : class => Windows is { } context ? make(context) : null;

    void CloseAll()
    {
        reply.Answered();
        boxes?.CloseAll();
        CloseWindows();
    }

    void CloseWindows()
    {
        foreach (var window in All)
            window?.Close();
    }

    FortressNpcData LoadData() =>
        FortressNpcData.Load(ClientFiles.Files, id => IsTrainerItem(World.Data?.GetObject(id)), static problem => Log.Warning($"[ZyrMobile] fortress tables: {problem}"));

    /// <summary>The trainer raises vehicles; all else is the smith's.</summary>
    static bool IsTrainerItem(RefObject? item) => item?.Type is { Bionic: false, T1: 3, T2: 3, T3: 3, T4: 2 };
}
