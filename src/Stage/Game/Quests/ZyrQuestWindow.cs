using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's quests with all that is to do for them.</summary>
public sealed class ZyrQuestWindow(WindowContext context, ZyrQuestFeature feature) : GameWindow(context)
{
    public const string ControlFile = "questlist.2dt";

    const int MaxRows = 2048, Scroll = 6;
    const string Contents = @"interface\quest\qst_contentview";

    static readonly int[] rowIds = [5, 77, 85, 93, 101, 109, 117, 125, 133, 141];

    readonly List<Row> rows = [];
    readonly List<Slot> slots = [];
    PcScrollBar? bar;
    int top;

    protected override PcWindow Build() => CommunityUi.Build(Context, ControlFile, null, "Quests");

    protected override void Built(PcWindow window)
    {
        slots.Clear();
        foreach (var id in rowIds)
            if (window[$"#{id}"] is { } rect)
                slots.Add(new(this, rect));
        bar = window.Scroll($"#{Scroll}");
        bar?.ValueChanged += value =>
        {
            top = value;
            Fill();
        };
        bar?.TakeWheel(window.Root);
    }

    protected override void Redraw(PcWindow window)
    {
        rows.Clear();
        // In the order in which the server told of them.
        foreach (var quest in feature.Book.Active)
        {
            if (rows.Count < MaxRows)
                rows.Add(new(quest));
            foreach (var task in quest.Tasks)
                if (rows.Count < MaxRows)
                    rows.Add(new(quest, task));
        }
        var last = Math.Max(0, rows.Count - slots.Count);
        top = Math.Clamp(top, 0, last);
        bar?.SetRange(0, last, 1, keepValue: true);
        bar?.SetValueWithoutNotify(top);
        Fill();
    }

    /// <summary>Shows the time that is left now.</summary>
    public void ShowClocks()
    {
        if (!IsOpen)
            return;
        for (var i = 0; i < slots.Count && top + i < rows.Count; i++)
            if (rows[top + i] is { Task: null, Quest: { } quest })
                slots[i].ShowClock(quest);
    }

    void Fill()
    {
        for (var i = 0; i < slots.Count; i++)
            slots[i].Show(top + i < rows.Count ? rows[top + i] : default);
    }

    /// <summary>A quest or one of its tasks.</summary>
    readonly record struct Row(QuestProgress? Quest, QuestTask? Task = null);

    /// <summary>A place for a row.</summary>
    sealed class Slot
    {
        readonly ZyrQuestWindow window;
        readonly UiRect rect;
        readonly UiRect? bar, world, content, go;
        readonly PcCheck? check;
        readonly PcText? title, status, clock;
        QuestProgress? quest;

        public Slot(ZyrQuestWindow window, UiRect rect)
        {
            (this.window, this.rect) = (window, rect);
            (bar, world, content) = (CommunityUi.Child(rect, 7), CommunityUi.Child(rect, 18), CommunityUi.Child(rect, 19));
            title = CommunityUi.Label(CommunityUi.Child(rect, 16), Alignment.MiddleLeft);
            status = CommunityUi.Label(CommunityUi.Child(rect, 11), Alignment.MiddleLeft);
            clock = CommunityUi.Label(CommunityUi.Child(rect, 75), Alignment.MiddleRight);
            check = CommunityUi.Get<PcCheck>(CommunityUi.Child(rect, 8));
            go = MakeGo();
            check?.Changed += on => With(quest => window.Feature.Track(quest, on));
            Click(world, window.Feature.ShowQuestOnMap);
            Click(content, quest => window.Feature.ShowDetail(quest.RefQuestId));
            Click(go, quest =>
            {
                if (window.Feature.GoToQuest(quest))
                    window.Close();
            });
        }

        public void Show(Row row)
        {
            quest = row.Quest;
            CommunityUi.Show(rect, quest != null);
            var isQuest = quest != null && row.Task == null;
            foreach (var part in new[] { check?.Owner.Transform as UiRect, bar, world, content, go })
                CommunityUi.Show(part, isQuest);
            CommunityUi.Show(status?.Rect, row.Task != null);
            if (row.Task != null)
                ShowTask(row.Task);
            else if (quest != null)
                ShowQuest(quest);
        }

        public void ShowClock(QuestProgress quest)
        {
            if (clock == null)
                return;
            var isShown = quest.HasTimeLimit && !QuestTime.ClockBlocked(quest, window.Feature.WorldId);
            CommunityUi.Show(clock.Rect, isShown);
            if (isShown)
                clock.Text = QuestTime.Clock(quest.RemainingTime);
        }

        void ShowQuest(QuestProgress quest)
        {
            check?.SetWithoutNotify(window.Feature.IsTracked(quest.RefQuestId));
            if (title != null)
                (title.Text, title.Color) = ($"{window.Feature.NameOf(quest.RefQuestId)} ({quest.PartsDone}/{quest.PartsNeeded})", Vector4.One);
            ShowClock(quest);
            var level = window.Feature.MyLevel;
            var color = level < 0 ? "" : window.Feature.Quests.Get(quest.RefQuestId)?.DifficultyFor(level) switch
            {
                QuestDifficulty.TooHard => "red",
                QuestDifficulty.TooEasy => "blue",
                _ => "",
            };
            var picture = $"{Contents}{color}_button.ddj";
            // Without a picture in that colour it stays as it is, rather than vanish.
            if (CommunityUi.Get<Button>(content) is { } button && ZyrUiTextures.Sprite(picture) != null)
                PcLayoutBuilder.ShowStates(button, picture);
        }

        void ShowTask(QuestTask task)
        {
            CommunityUi.Show(clock?.Rect, false);
            var color = ZyrQuestTracker.ColorOf(task);
            if (title != null)
                (title.Text, title.Color) = (QuestProtocol.TaskText(task, window.Feature.TextOf), color);
            if (status != null)
                (status.Text, status.Color) = (ZyrQuestTracker.StateOf(window.Context, task), color);
        }

        /// <summary>The button that leads there stands left of that for the map, as far as that is from the next one.</summary>
        UiRect? MakeGo()
        {
            if (world == null || HudSprites.Get("quest_go") is not { } picture)
                return null;
            var step = content != null && content.AnchoredPosition.X > world.AnchoredPosition.X ? content.AnchoredPosition.X - world.AnchoredPosition.X : world.Size.X + 2;
            var made = ZyrUi.Rect(rect, "#18 Go (app)");
            (made.AnchorMin, made.AnchorMax, made.Pivot, made.SizeDelta) = (world.AnchorMin, world.AnchorMax, world.Pivot, world.SizeDelta);
            made.AnchoredPosition = world.AnchoredPosition - new Vector2(step, 0);
            var shown = made.Owner.Add<SpritePicture>(sprite => sprite.Sprite = picture);
            made.Owner.Add<PcButton>(button =>
                (button.Target, button.StateSprites, button.Transition) = (shown, new(picture, HudSprites.Get("quest_go_press"), picture, null), Transition.SpriteSwap));
            return made;
        }

        void Click(UiRect? control, Action<QuestProgress> run) => CommunityUi.Get<Button>(control)?.Clicked += () => With(run);

        void With(Action<QuestProgress> run)
        {
            if (quest != null)
                run(quest);
        }
    }

    ZyrQuestFeature Feature => feature;
}
