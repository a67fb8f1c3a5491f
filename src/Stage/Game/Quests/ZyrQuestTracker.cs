using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Up to three quests that the player keeps in view, at the screen's right edge. Sizes are desktop pixels.</summary>
public sealed class ZyrQuestTracker
{
    public const int MaxTracked = 3;
    public const string ControlFile = "questminilist.2dt";

    const int TaskPitch = 22, MaxTaskLines = 8, ScreenWidth = 1024;

    static readonly int[] slotIds = [115, 17, 121];

    readonly WindowContext context;
    readonly ZyrQuestFeature feature;
    readonly PcWindow window;
    readonly List<Slot> slots = [];
    readonly float fileTop;

    public ZyrQuestTracker(WindowContext context, ZyrQuestFeature feature)
    {
        (this.context, this.feature) = (context, feature);
        var records = CommunityUi.LoadNif(ControlFile) ?? throw new FileNotFoundException(ControlFile);
        window = PcLayoutBuilder.BuildNif(context.Root, records, context.Text, context.Scale);
        var first = records[0];
        fileTop = first.Y;
        (Root.AnchorMin, Root.AnchorMax, Root.Pivot) = (Vector2.One, Vector2.One, Vector2.One);
        Root.AnchoredPosition = new(-MathF.Round(Math.Max(0, ScreenWidth - (first.X + first.Width)) * context.Scale), -MathF.Round(fileTop * context.Scale));
        foreach (var id in slotIds)
            if (CommunityUi.Child(Root, id) is { } rect)
                slots.Add(new(this, rect));
        Root.Owner.ActiveSelf = false;
    }

    public UiRect Root => window.Root;

    /// <summary>Keeps clear of what stands above it.</summary>
    public void PlaceUnder(float top) => Root.AnchoredPosition = Root.AnchoredPosition with { Y = -MathF.Round(Math.Max(top, fileTop) * context.Scale) };

    public void Refresh(IReadOnlyList<uint> tracked)
    {
        var next = 0;
        float height = 0;
        foreach (var slot in slots)
        {
            QuestProgress? quest = null;
            while (quest == null && next < tracked.Count)
                quest = feature.Book.Find(tracked[next++]);
            height += slot.Show(quest, height);
        }
        Root.Owner.ActiveSelf = height > 0;
    }

    public void Destroy() => Root.Owner.Destroy();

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
        public float Show(QuestProgress? quest, float top)
        {
            questId = quest?.RefQuestId ?? 0;
            rect.Owner.ActiveSelf = quest != null;
            if (quest == null)
                return 0;
            name?.Text = TitleOf(quest);
            var count = Math.Min(quest.Tasks.Count, MaxTaskLines);
            while (tasks.Count < count)
                tasks.Add(PcLayoutBuilder.AddText(rect, "", nameX, nameY + (tasks.Count + 1) * TaskPitch, nameWidth, nameHeight, Alignment.MiddleLeft, Vector4.One, tracker.context.Scale));
            for (var i = 0; i < tasks.Count; i++)
            {
                tasks[i].Owner.ActiveSelf = i < count;
                if (i >= count)
                    continue;
                var task = quest.Tasks[i];
                tasks[i].Text = $"[{QuestWords.State(tracker.context, task)}] {QuestProtocol.TaskText(task, tracker.feature.TextOf)}";
                tasks[i].Color = HudKit.Argb(task.InProgress ? QuestWords.Beige : QuestWords.DoneOrange);
            }
            var height = count * TaskPitch + baseHeight;
            rect.AnchoredPosition = rect.AnchoredPosition with { Y = -MathF.Round(top * tracker.context.Scale) };
            rect.SizeDelta = rect.SizeDelta with { Y = MathF.Round(height * tracker.context.Scale) };
            return height;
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
