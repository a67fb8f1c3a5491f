using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What a quest asks for, with a button that gives it up or asks for its reward.</summary>
public sealed class ZyrQuestDetailWindow(WindowContext context, ZyrQuestFeature feature) : GameWindow(context)
{
    const int LineHeight = 20;
    const uint PageColor = 0xFF000000;
    const string ScrollPictures = @"interface\guide\gd_scroll_", ScrollLine = @"interface\quest\qst_scroll_line.ddj";

    readonly List<QuestTextLine> lines = new(64);
    PcTextList? page;
    uint questId;

    protected override string LayoutFile => "ifquestreward.txt";

    public void Show(uint questId)
    {
        this.questId = questId;
        Open();
        page?.ScrollTo(0);
    }

    protected override void Built(PcWindow window)
    {
        if (window.Root.Owner.Get<Graphic>() == null)
            window.Root.Owner.Add<Picture>(static clear => clear.Color = default);
        if (window.Find("GDR_QUESTREWARD_DRAG") is { } drag)
        {
            if (drag.Owner.Get<Graphic>() == null)
                drag.Owner.Add<Picture>(static clear => clear.Color = default);
            drag.Owner.Add<PcDragArea>().Window = window.Root;
        }
        if (window["GDR_QUESTREWARD_CLOSE"] is { } corner)
        {
            // Above the strip to drag by, which reaches to the corner in some layouts.
            var close = PcLayoutBuilder.PictureButton(corner.ParentRect!, "Close", @"interface\ifcommon\com_windowclose.ddj", 0, 0, 16, 16, Context.Scale);
            ((UiRect)close.Transform).AnchoredPosition = corner.AnchoredPosition;
            PcLayoutBuilder.CloseTouch((UiRect)close.Transform, Context.Scale);
            close.Clicked += Close;
            // It only marks the place.
            corner.Owner.ActiveSelf = false;
        }
        page = PcTextList.Create(window["GDR_QUESTREWARD_CONTENTS"], 0, Alignment.UpperLeft, Context.Scale, LineHeight);
        page?.MaxLines = QuestMarkup.MaxLines;
        if (window.Find("GDR_QUESTREWARD_SCROLL") is { } bar)
        {
            Dress(bar);
            window.Scroll("GDR_QUESTREWARD_SCROLL")?.Bind(page);
        }
        if (window.Text("GDR_QUESTREWARD_TITLE") is { } title)
            (title.Bold, title.Alignment) = (true, Alignment.MiddleLeft);
        window.Use("GDR_QUESTREWARD_GIVEUP", Act);
    }

    protected override void Redraw(PcWindow window)
    {
        if (feature.Book.Find(questId) is not { } quest)
        {
            Close();
            return;
        }
        var info = feature.Quests.Get(questId);
        window.SetText("GDR_QUESTREWARD_TITLE", feature.TextOf(info?.PayNameKey ?? "") ?? feature.NameOf(questId));
        lines.Clear();
        QuestMarkup.Lines(feature.TextOf(info?.PayConditionKey ?? ""), PageColor, lines, QuestMarkup.MaxLines);
        var top = page?.Top ?? 0;
        page?.Clear();
        foreach (var line in lines)
            if (line.Text.Length > 0)
                page?.AddLine(line.Text, HudKit.Argb(line.Color), line.Bold);
        page?.ScrollTo(top);
        window.Show("GDR_QUESTREWARD_GIVEUP", quest.CanAbandon || quest.RewardWaiting);
        if (window.Button("GDR_QUESTREWARD_GIVEUP") is { } button)
            ZyrUi.SetLabel(button, quest.RewardWaiting ? Context.Say("UIIT_STT_QUEST_REWARD", "Reward") : Context.Say("UIIT_STT_QUEST_GIVEUP", "Abandon quest"));
    }

    /// <summary>Parchment has a scroll bar of its own, where the game has pictures for it.</summary>
    internal static void Dress(UiRect bar)
    {
        foreach (var (part, name) in new[] { ("Up", "up"), ("Down", "down"), ("Thumb", "button") })
            if ($"{ScrollPictures}{name}.ddj" is var picture && ZyrUiTextures.Get(picture) != null && bar.Owner.Find(part)?.Get<Button>() is { } button)
                PcLayoutBuilder.ShowStates(button, picture, focusStays: false);
        if (ZyrUiTextures.Get(ScrollLine) is { } line && bar.Owner.Find("Track")?.Get<Picture>() is { } track)
            track.Texture = line;
    }

    void Act()
    {
        if (feature.Book.Find(questId) is { CanAbandon: true })
            feature.AskAbandon(questId);
        else
            feature.AskReward(questId);
    }
}
