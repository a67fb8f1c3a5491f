using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Up to three quests that the player keeps in view, at the screen's right edge. Sizes are desktop pixels.</summary>
public sealed class ZyrQuestTracker
{
    public const int MaxTracked = 3;
    internal const string FullKey = "UIIT_CTL_QUEST_HELPER_FULL", FullText = "Max. of three quests can be listed in quick window.";

    public const string ControlFile = "questminilist.2dt";

    /// <summary>Colours of a task to do and of one that is done, 0xAARRGGBB; the window of all quests has the same.</summary>
    internal const uint ToDoColor = 0xFFEFDAA4, DoneColor = 0xFFFF9C68;

    const int TaskPitch = 22, MaxTaskLines = 8, ScreenWidth = 1024;

    static readonly int[] slotIds = [115, 17, 121];

    readonly WindowContext context;
    readonly ZyrQuestFeature feature;
    readonly PcWindow window;
    readonly List<Slot> slots = [];

    public ZyrQuestTracker(WindowContext context, ZyrQuestFeature feature)
    {
        (this.context, this.feature) = (context, feature);
        var records = CommunityUi.LoadNif(ControlFile) ?? throw new FileNotFoundException(ControlFile);
        window = PcLayoutBuilder.BuildNif(context.Root, records, context.Text, context.Scale);
        Root.Owner.Name = "Quest tracker";
        var first = records[0];
        var fileTop = first.Y;
        (Root.AnchorMin, Root.AnchorMax, Root.Pivot) = (Vector2.One, Vector2.One, Vector2.One);
        Root.AnchoredPosition = new(-MathF.Round(Math.Max(0, ScreenWidth - (first.X + first.Width)) * context.Scale), -MathF.Round(fileTop * context.Scale));
        foreach (var id in slotIds)
            if (window[$"#{id}"] is { } rect)
                slots.Add(new(this, rect));
        Root.Owner.ActiveSelf = false;
        ScreenSpace.Of(context.Root).Claim(ScreenPlace.Quests, Root);
    }

    public UiRect Root => window.Root;

    public void Refresh(IReadOnlyList<uint> tracked)
    {
        var (height, shown) = (0f, 0);
        foreach (var id in tracked)
            if (shown < slots.Count && feature.Book.Find(id) is { } quest)
                height += slots[shown++].Show(quest, height);
        for (var i = shown; i < slots.Count; i++)
            slots[i].Hide();
        Root.SizeDelta = Root.SizeDelta with { Y = MathF.Round(height * context.Scale) };
        Root.Owner.KeepActive(shown > 0);
    }

    public void Destroy() => Root.Owner.Destroy();

    internal static Vector4 ColorOf(QuestTask task) => HudKit.Argb(task.InProgress ? ToDoColor : DoneColor);

    internal static string StateOf(WindowContext context, QuestTask task) =>
        task.InProgress ? context.Say("UIIT_STT_QUEST_ING", "On") : context.Say("UIIT_STT_QUEST_END", "Done");

    sealed class Slot
    {
        readonly ZyrQuestTracker tracker;
        readonly UiRect rect;
        readonly PcText? name;
        readonly List<PcText> tasks = [];
        readonly float baseHeight, nameX, nameY, nameWidth, nameHeight;
        uint questId;

        public Slot(ZyrQuestTracker tracker, UiRect rect)
        {
            (this.tracker, this.rect) = (tracker, rect);
            var scale = tracker.context.Scale;
            baseHeight = rect.Size.Y / scale;
            if (CommunityUi.Child(rect, 57) is { } label)
            {
                name = CommunityUi.Label(label, Alignment.MiddleLeft);
                (nameX, nameY) = (label.AnchoredPosition.X / scale, -label.AnchoredPosition.Y / scale);
                (nameWidth, nameHeight) = (label.Size.X / scale, label.Size.Y / scale);
            }
            CommunityUi.Get<Button>(CommunityUi.Child(rect, 56))?.Clicked += () => tracker.feature.Untrack(questId);
        }

        /// <returns>The height that it takes.</returns>
        public float Show(QuestProgress quest, float top)
        {
            // What moves up isn't meant by the second half of a double click.
            if (questId != quest.RefQuestId)
                UiInput.DropTaps(rect.Owner);
            questId = quest.RefQuestId;
            rect.Owner.ActiveSelf = true;
            name?.Text = TitleOf(quest);
            var count = Math.Min(quest.Tasks.Count, MaxTaskLines);
            while (tasks.Count < count)
            {
                var line = PcLayoutBuilder.AddText(rect, "", nameX, nameY + (tasks.Count + 1) * TaskPitch, nameWidth, nameHeight, Alignment.MiddleLeft, Vector4.One, tracker.context.Scale);
                tasks.Add(line);
            }
            for (var i = 0; i < tasks.Count; i++)
            {
                tasks[i].Owner.ActiveSelf = i < count;
                if (i >= count)
                    continue;
                var task = quest.Tasks[i];
                tasks[i].Text = $"[{StateOf(tracker.context, task)}] {QuestProtocol.TaskText(task, tracker.feature.TextOf)}";
                tasks[i].Color = ColorOf(task);
            }
            var height = count * TaskPitch + baseHeight;
            rect.AnchoredPosition = rect.AnchoredPosition with { Y = -MathF.Round(top * tracker.context.Scale) };
            rect.SizeDelta = rect.SizeDelta with { Y = MathF.Round(height * tracker.context.Scale) };
            return height;
        }

        public void Hide()
        {
            questId = 0;
            rect.Owner.ActiveSelf = false;
        }

        string TitleOf(QuestProgress quest)
        {
            var shown = tracker.feature.NameOf(quest.RefQuestId);
            return quest.Mark switch
            {
                QuestProgress.PartyQuest => $"[{tracker.context.Say("UIIT_STT_PARTY", "Party")}] {shown}",
                QuestProgress.GuildQuest => $"[{tracker.context.Say("UIIT_STT_GUILDVIEW", "Guild")}] {shown}",
                _ => shown,
            };
        }
    }
}
