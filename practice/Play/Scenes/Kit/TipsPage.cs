/*
 * Shows two ways of explaining a slot: tips that open on a hold or a tap, and bubbles that stand
 * open from the start. Build makes the slots with Slot, ties two of them to ControlTip, and gives
 * the other three to AddBubble. Step opens the tapped tip without a touch, so that it can be seen
 * in a picture.
 */
using ZyrMobile.Data;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes.Kit;

/// <summary>Bubbles that explain slots and controls.</summary>
public sealed class TipsPage : KitPage
{
    readonly List<(HelpBubble Bubble, UiRect Slot)> bubbles = [];
    UiRect tapped = null!;

    public override string Name => "tips";

    protected override void Build()
    {
        var window = Window("Hold or tap", 10, 10, 260, 120);
        var held = Slot(window, 24, 50, "sword");
        ControlTip.On(held, static () => "Held: a sword of the valley guard.", Scale, blockClick: false);
        tapped = Slot(window, 70, 50, "shield");
        ControlTip.Tap(tapped, static () => "Tapped: a shield.\nIt stays until you touch elsewhere.", Scale);
        Text(window, "Hold the sword, tap the shield.", 24, 92, 230, color: Dim);

        // Place multiplies by Scale, so the canvas size is divided by it first. A canvas 1280 wide
        // at scale 1.25 gives 1024, and the potion's slot starts at 974.
        var corner = Canvas.Size / Scale;
        AddBubble(Slot(Canvas, 320, 40, "bow"),
            new("     Ash bow (+3)", 0xFFF2D17A, true, @"interface\ifcommon\com_itemsign.ddj"), new("", 0), new("Attack 42 ~ 51", 0xFFFFFFFF),
            new("Range 18 m", 0xFFFFFFFF), new("Cut from the old ash by the ferry, and strung with the hair of a patient horse.", 0xFFB0D8A0));
        AddBubble(Slot(Canvas, corner.X - 50, corner.Y - 60, "potion"), new("Potion", 0xFFFFFFFF), new("Heals 120", 0xFF80FF80));
        // The type is named because a single bare new(...) would be taken for the params array
        // itself, not for one line of it.
        AddBubble(Slot(Canvas, 40, corner.Y - 60, "gold"), new TooltipLine("Gold", 0xFFF2D17A));
    }

    public override void Step(int frame)
    {
        // Frame 10 comes after Build and well before the picture at frame 30. The text repeats the
        // one given to ControlTip.Tap, so change both together.
        if (frame == 10)
            ControlTip.Toggle(tapped, "Tapped: a shield.\nIt stays until you touch elsewhere.", Scale);
    }

    /// <summary>
    /// The icon's name also names the rectangle and picks the picture file.
    /// </summary>
    UiRect Slot(UiRect parent, float x, float y, string icon)
    {
        var slot = PcLayoutBuilder.Place(parent, icon, x, y, 32, 32, Scale);
        slot.Owner.Add<Picture>(static ground => ground.Texture = ZyrUiTextures.Get(@"interface\inventory\slot.ddj"));
        PcLayoutBuilder.AddPicture(slot, "Icon", $@"icon\item\vale\{icon}.ddj", 0, 0, 32, 32, Scale);
        return slot;
    }

    void AddBubble(UiRect slot, params TooltipLine[] lines)
    {
        var bubble = new HelpBubble(Canvas, "Bubble", Scale);
        // The lines go in before the bubble is placed, so it is placed with its final text.
        bubble.Show(lines);
        // The slot writes its four corners into this stack buffer and the bubble reads them within
        // the call, so nothing may hold on to it.
        Span<Vector2> corners = stackalloc Vector2[4];
        slot.Corners(corners);
        bubble.PlaceAtSlot(corners);
        bubbles.Add((bubble, slot));
    }
}
