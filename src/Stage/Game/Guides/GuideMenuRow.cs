/*
 * Draws one line of the guide's menu and is built once for its place in the list. Show then fills
 * it with whichever GuideSlot belongs there, or hides it, so everything that differs between
 * headings, event entries and plain entries must be set anew each time. Clicks read Slot when they
 * happen and pass it, or its quest, to the callbacks given at construction.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A row of the guide's menu, which shows a heading or an entry.</summary>
sealed class GuideMenuRow
{
    const string Pictures = @"interface\guide\gd_";
    /// <summary>
    /// Narrower than the caption's 107, in desktop pixels.
    /// </summary>
    const int QuestNameWidth = 90;

    // Desktop pixels: where captions begin, and how wide they are.
    const int MainLabel = 28, MainWidth = 131, SubLabel = 43, SubWidth = 107, EventLabel = 18, EventWidth = 132, SubLamp = 33, EventLamp = 8;

    readonly WindowContext context;
    readonly UiRect rect;
    readonly Picture ground, toggle, lamp;
    readonly Button? go;
    readonly PcText label;

    public GuideMenuRow(WindowContext context, UiRect list, int place, Action<GuideSlot> tapped, Action<uint> goes)
    {
        this.context = context;
        var scale = context.Scale;
        rect = PcLayoutBuilder.Place(list, $"Slot {place}", GuideMenu.RowX, GuideMenu.RowPitch * place + GuideMenu.RowY, GuideMenu.SlotWidth, GuideMenu.SlotHeight, scale);
        ground = rect.Owner.Add<Picture>();
        // Slot is read at the click, not captured here, since the row changes its content. An
        // empty row is inactive, so Slot isn't null then.
        rect.Owner.Add<Button>(button => (button.Target, button.Transition) = (ground, Transition.None)).Clicked += () => tapped(Slot!);
        toggle = Mark("GDR_GGMAIN_DDBTN", 4, 4, 24, 24);
        lamp = Mark("GDR_GGSUB_LAMP", SubLamp, 7, 8, 16);
        // The lamp's picture is the same for all entries and is set once; Show only moves and
        // switches it.
        lamp.Texture = ZyrUiTextures.Get(Pictures + "contents_lamp.ddj");
        label = PcLayoutBuilder.AddText(rect, "", SubLabel, 9, SubWidth, 12, Alignment.MiddleCenter, Vector4.One, scale);
        go = MakeGo(scale);
        go?.Clicked += () => goes(Slot!.QuestId);

        Picture Mark(string name, float x, float y, float width, float height) =>
            PcLayoutBuilder.Place(rect, name, x, y, width, height, scale).Owner.Add<Picture>(static mark => mark.TakesTouches = false);
    }

    public GuideSlot? Slot { get; private set; }

    /// <param name="slot">Null empties the row.</param>
    public void Show(GuideSlot? slot)
    {
        Slot = slot;
        rect.Owner.ActiveSelf = slot != null;
        if (slot == null)
            return;
        // A heading is tested first, so a slot that is both heading and event looks like a
        // heading. An event entry gets contents_event.ddj with its caption at 18, 132 wide.
        var (picture, x, width) = slot.IsMain ? ("index", MainLabel, MainWidth) : slot.IsEventLook ? ("contents_event", EventLabel, EventWidth) : ("contents", SubLabel, SubWidth);
        ground.Texture = ZyrUiTextures.Get($"{Pictures}{picture}.ddj");
        // Without a texture the picture would be a plain white block, so it is made transparent.
        ground.Color = ground.Texture == null ? default : Vector4.One;
        toggle.Texture = slot.IsMain ? ZyrUiTextures.Get($"{Pictures}index_button_{(slot.Open ? "open" : "close")}.ddj") : null;
        toggle.Owner.ActiveSelf = toggle.Texture != null;
        // Moved on each call, because the row may have shown the other kind of entry before.
        PcLayoutBuilder.Move(lamp.Rect, slot.IsEventLook ? EventLamp : SubLamp, 7, 8, 16, context.Scale);
        lamp.Owner.ActiveSelf = slot.Lit && lamp.Texture != null;
        // The caption's box is moved, not the text inside it.
        PcLayoutBuilder.Move(label.Rect.ParentRect, x, slot.IsMain ? 8 : 9, width, 12, context.Scale);
        var name = context.Text(slot.Row.MenuKey ?? "");
        // Only quest entries are shortened; headings and other entries keep the whole name. A
        // missing name becomes empty text.
        label.Text = slot.Id >= GameGuideData.QuestBase && !slot.IsMain ? GuideRules.Ellipsize(name, QuestNameWidth, Advance) : name ?? "";
        label.Color = HudKit.Argb(slot.Color);
        // A quest number of 0 means that there is nowhere to lead, so the arrow is hidden.
        go?.Owner.ActiveSelf = slot.QuestId != 0;
    }

    /// <summary>The arrow that leads to whoever gives a quest; null without its picture.</summary>
    Button? MakeGo(float scale)
    {
        // Without the sprite the row has no button at all, which is why callers use go with a null
        // check.
        if (HudSprites.Get("guide_go") is not { } arrow)
            return null;
        var picture = PcLayoutBuilder.Place(rect, "Go (app)", 10, 3, 14, 22, scale).Owner.Add<SpritePicture>(picture => picture.Sprite = arrow);
        return picture.Owner.Add<Button>(button =>
            (button.Target, button.Transition, button.StateSprites) = (picture, Transition.SpriteSwap, new(arrow, HudSprites.Get("guide_go_press"), arrow, null)));
    }

    /// <summary>
    /// Divided by scale, so that Ellipsize adds up desktop pixels, the unit of QuestNameWidth.
    /// </summary>
    float Advance(char c) => rect.LetterWidth(c, PcLayoutBuilder.FontSize(context.Scale)) / context.Scale;
}
