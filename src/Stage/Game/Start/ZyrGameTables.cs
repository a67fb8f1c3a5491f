namespace ZyrMobile.Stage.Game;

/// <summary>Tables that several features read beside the game data. They load behind it, one after the other.</summary>
public static class ZyrGameTables
{
    static Loads? current;

    /// <summary>Begins to load them for this game data; whoever asks earlier begins it, too.</summary>
    public static void Start(GameData data) => Of(data);

    public static Task<QuestData> Quests(GameData? data) => Of(data).Quests;
    public static Task<GameGuideData> Guide(GameData? data) => Of(data).Guide;
    public static Task<EventGuideTable> Events(GameData? data) => Of(data).Events;
    public static Task<MessageTipTable> Tips(GameData? data) => Of(data).Tips;

    // Another language brings another game data, and with it other texts.
    static Loads Of(GameData? data) => current is { } known && data != null && known.Data == data ? known : current = new(data);

    sealed class Loads
    {
        public Loads(GameData? data)
        {
            Data = data;
            var texts = data?.Names;
            Quests = ZyrLoads.Run("quest data", () => QuestData.Load(ClientFiles.Files, texts));
            Guide = After(Quests, () => GameGuideData.Load(ClientFiles.Files, LoadedQuests, texts));
            Events = After(Guide, () => EventGuideTable.Load(ClientFiles.Files, LoadedQuests));
            Tips = After(Events, () => MessageTipTable.Load(ClientFiles.Files, texts));
        }

        public GameData? Data { get; }
        public Task<QuestData> Quests { get; }
        public Task<GameGuideData> Guide { get; }
        public Task<EventGuideTable> Events { get; }
        public Task<MessageTipTable> Tips { get; }

        QuestData LoadedQuests => Quests.IsCompletedSuccessfully ? Quests.Result : throw new InvalidOperationException("no quest data");

        // A table that can't be read keeps none of the others back.
        static Task<T> After<T>(Task before, Func<T> load) => before.ContinueWith(_ => load(), TaskScheduler.Default);
    }
}
