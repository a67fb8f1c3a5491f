/*
 * Lists a party's members in a small window just below the party's entry. Build makes a fixed set
 * of slots once, Show fills or empties each of them and then moves the window to the entry, and a
 * touch area over the whole window closes it.
 */
using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Who is in a party that looks for members. A tap anywhere on it closes it.</summary>
public sealed class PartyMatchMembersWindow(WindowContext context) : GameWindow(context)
{
    public const int Width = 286, Height = 233;

    /// <summary>
    /// The step is one less than the height, so neighbouring slots overlap by one: slot 0 covers 8
    /// to 36 and slot 1 starts at 35.
    /// </summary>
    const int SlotX = 8, SlotY = 8, SlotStep = 27, SlotWidth = 270, SlotHeight = 28;
    const string FrameDdj = @"interface\frame\frame_tooltip_", BarDdj = @"interface\ifcommon\com_bar05_";

    static readonly Vector4 textColor = HudKit.Argb(0xFFFFF7CA);

    /// <summary>
    /// Filled by Build, so it holds nulls until the window is first opened.
    /// </summary>
    readonly Slot[] slots = new Slot[PartyMatchMembersProtocol.MaxMembers];

    /// <param name="row">The party's entry, below which the window opens.</param>
    public void Show(IReadOnlyList<PartyMatchMembersProtocol.Member> members, UiRect row)
    {
        // Opening comes first because Build makes the slots and the root that are used below.
        Open();
        if (Window?.Root is not { ParentRect: { } parent } root)
            return;
        // Runs over the slots, not the members: with three members the fourth slot and those after
        // it get a default one, which wipes what an earlier party left there. Members beyond the
        // last slot are not shown.
        for (var i = 0; i < slots.Length; i++)
            slots[i].Show(i < members.Count ? members[i] : default, Context.Say("UIIT_STT_LEVEL_LV", "Lv"));
        // Both areas are measured in the same parent, so their difference is the way to move. With
        // the entry's left edge at 40 and the window's at 10, it moves by 30, before snapping.
        var (from, below) = (root.AreaIn(parent), row.AreaIn(parent));
        root.AnchoredPosition += PcLayoutBuilder.Snap(new(below.Left - from.Left, below.Bottom - from.Top));
        // Only after the move, as an entry near the edge would push the window out.
        PcDragArea.KeepInside(root);
    }

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var root = PcLayoutBuilder.Place(Context.Root, "CIFPPartyMatchPartyMembers", 0, 0, Width, Height, scale);
        PcLayoutBuilder.Frame8(root, FrameDdj, scale);
        for (var i = 0; i < slots.Length; i++)
            slots[i] = new(PcLayoutBuilder.Place(root, $"Slot {i}", SlotX, SlotY + SlotStep * i, SlotWidth, SlotHeight, scale), scale);
        // Made after the slots and as large as the window, so a tap on a slot closes it too.
        BrenxTitleUi.Touch(root, "Touch", 0, 0, Width, Height, scale, Close);
        return new() { Root = root, Name = root.Owner.Name, Scale = scale };
    }

    sealed class Slot
    {
        readonly PcText name, level;
        readonly Picture race, mastery1, mastery2;

        public Slot(UiRect rect, float scale)
        {
            PcLayoutBuilder.Bar3(rect, BarDdj, scale);
            name = BrenxTitleUi.Text(rect, "", Alignment.UpperLeft, 10, 8, 80, 18, textColor, scale);
            race = BrenxTitleUi.Picture(rect, "Race", null, 150, 8, 16, 16, scale);
            level = BrenxTitleUi.Text(rect, "", Alignment.UpperLeft, 174, 8, 80, 18, textColor, scale);
            mastery1 = BrenxTitleUi.Picture(rect, "Mastery 1", null, 216, 8, 20, 20, scale);
            mastery2 = BrenxTitleUi.Picture(rect, "Mastery 2", null, 240, 8, 20, 20, scale);
        }

        /// <param name="member">One without a name leaves the slot empty.</param>
        public void Show(in PartyMatchMembersProtocol.Member member, string levelWord)
        {
            // A default member has a null name, which marks the slot as empty; its texts and
            // pictures are then cleared.
            var isFilled = !string.IsNullOrEmpty(member.Name);
            (name.Text, level.Text) = isFilled ? (member.Name, string.Create(CultureInfo.InvariantCulture, $"{levelWord} {member.Level}")) : ("", "");
            BrenxTitleUi.SetPicture(race, isFilled ? RaceSigns.Small(member.Race) : null);
            BrenxTitleUi.SetPicture(mastery1, isFilled ? PartyMatchMembersProtocol.MasteryIcon(member.Mastery1) : null);
            BrenxTitleUi.SetPicture(mastery2, isFilled ? PartyMatchMembersProtocol.MasteryIcon(member.Mastery2) : null);
        }
    }
}
