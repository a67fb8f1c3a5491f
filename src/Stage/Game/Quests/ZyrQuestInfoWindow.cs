using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Quests that a new level opens: what they are about and who gives them. It is as high as it has to be for up to three.</summary>
/// <param name="text">Gives the texts of the quests.</param>
public sealed class ZyrQuestInfoWindow(WindowContext context, Func<string, string?> text) : GameWindow(context)
{
    // Desktop pixels.
    const int Width = 315, HeightOfOne = 142, ListX = 9, ListY = 37, ListWidth = 298, ListHeightOfOne = 96, Pitch = 99;
    const int SeparatorX = 40, SeparatorY = 133, SeparatorWidth = 235, SeparatorHeight = 3, BarX = 282, BarY = 16, BarLength = 246;
    const int MostShown = 3;
    const string Separator = @"interface\ifcommon\bg_tile\com_bg_tile_a.ddj";

    readonly List<QuestInfo> quests = [];
    readonly List<PcWindow> slots = [];
    readonly List<Picture?> separators = [];
    UiRect list = null!;
    PcScrollBar bar = null!;

    public void Show(IEnumerable<QuestInfo> shown)
    {
        quests.Clear();
        quests.AddRange(shown);
        var wasOpen = IsOpen;
        Open();
        if (!IsOpen)
            return;
        var more = Math.Clamp(quests.Count, 1, MostShown) - 1;
        PcLayoutBuilder.Move(list, ListX, ListY, ListWidth, ListHeightOfOne + more * Pitch, Context.Scale);
        Window!.Root.SizeDelta = PcLayoutBuilder.Snap(new System.Numerics.Vector2(Width, HeightOfOne + more * Pitch) * Context.Scale);
        for (var i = 0; i < separators.Count; i++)
            separators[i]?.Owner.ActiveSelf = i < more;
        bar.Owner.ActiveSelf = quests.Count > MostShown;
        bar.SetRange(0, Math.Max(0, quests.Count - MostShown), 1, keepValue: false);
        bar.SetValueWithoutNotify(0);
        if (!wasOpen)
            PcWindowPlace.Centre(Window.Root);
    }

    protected override string CannotShow => @"The quest info window could not be made (resinfo\ifquestinfo.txt)";

    protected override PcWindow Build() => PcLayoutBuilder.MainFrame(Context.Root, "Quest info", @"interface\frame\mframe_wnd_", Width, HeightOfOne + (MostShown - 1) * Pitch,
        Context.Say("UIIT_STT_QUEST_REPORT", "Quest info"), Context.Scale);

    protected override void Built(PcWindow window)
    {
        slots.Clear();
        separators.Clear();
        var content = Context.BuildPart(window.Root, "ifquestinfo.txt");
        PcLayoutBuilder.OverFrame(window, content.Root);
        list = content.Find("GDR_QUESTINFO_SCROLLMGR") ?? PcLayoutBuilder.Place(content.Root, "GDR_QUESTINFO_SCROLLMGR", ListX, ListY, ListWidth, ListHeightOfOne, Context.Scale);
        // The layout's own bar has the length of another list.
        list.Owner.Find("GDR_VSCROLL")?.Destroy();
        for (var i = 0; i < MostShown; i++)
        {
            var slot = Context.BuildPart(list, "ifquestinfoslot.txt");
            slot.MoveTo(0, i * Pitch);
            slots.Add(slot);
            foreach (var (caption, usual) in new[] { ("NPC_STATIC", "NPC"), ("CONDITION_STATIC", "Condition") })
                if (slot.Text("GDR_QUESTINFO_SLOT_" + caption) is { Text: "" } label)
                    label.Text = usual;
            if (slot.Find<PcTextList>("GDR_QUESTINFO_SLOT_CONDITION") == null)
                slot.Text("GDR_QUESTINFO_SLOT_CONDITION")?.Wrap = true;
            if (i > 0)
                separators.Add(PcLayoutBuilder.AddPicture(window.Root, $"Separator {i - 1}", Separator, SeparatorX, SeparatorY + (i - 1) * Pitch, SeparatorWidth, SeparatorHeight, Context.Scale));
        }
        bar = PcLayoutBuilder.AddScrollBar(list, Context.Layouts, "GDR_VSCROLL", BarX, BarY, BarLength, Context.Scale);
        bar.ValueChanged += _ => Changed();
        ZyrUi.Touchable(list);
        list.Owner.Add<PageDragScroll>(drag => (drag.Bar, drag.Rows, drag.LineUnits) = (bar, list, Pitch * Context.Scale));
    }

    protected override void Redraw(PcWindow window)
    {
        for (var i = 0; i < slots.Count; i++)
        {
            var quest = quests.ElementAtOrDefault(bar.Value + i);
            slots[i].Root.Owner.ActiveSelf = quest != null;
            Write(slots[i], "TITLE", quest?.NameKey);
            Write(slots[i], "NPC", quest?.NpcNameKey);
            Write(slots[i], "CONDITION", quest?.NoteKey);
        }
    }

    void Write(PcWindow slot, string control, string? key) => slot.SetText("GDR_QUESTINFO_SLOT_" + control, key == null ? "" : text(key) ?? "");
}
