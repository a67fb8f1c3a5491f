namespace ZyrMobile.Stage.Game;

/// <summary>Tables that several features read beside the game data. They load on workers when the first of them asks.</summary>
public static class ZyrGameTables
{
    static Loads? current;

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
            Guide = With(quests => GameGuideData.Load(ClientFiles.Files, quests, texts));
            Events = With(static quests => EventGuideTable.Load(ClientFiles.Files, quests));
            Tips = ZyrLoads.Run("message tips", () => MessageTipTable.Load(ClientFiles.Files, texts));
        }

        public GameData? Data { get; }
        public Task<QuestData> Quests { get; }
        public Task<GameGuideData> Guide { get; }
        public Task<EventGuideTable> Events { get; }
        public Task<MessageTipTable> Tips { get; }

        Task<T> With<T>(Func<QuestData, T> load) => Quests.ContinueWith(quests => load(quests.GetAwaiter().GetResult()), TaskScheduler.Default);
    }
}
