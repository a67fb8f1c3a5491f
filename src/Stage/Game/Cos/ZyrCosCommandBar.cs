using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The orders for the selected pet in a row. A tab at its left end folds them away to the right.</summary>
public sealed class ZyrCosCommandBar
{
    const string FoldKey = "ZyrMobile.CosCommandsFolded", Pictures = @"interface\animal\am_ctrl_";
    const int TabWidth = 27, TabOverlap = 3, ArrowSide = 16, ArrowInk = 15;
    const double HelpSeconds = 0.4;

    /// <summary>Where a picture is missing there is still something to tap.</summary>
    static readonly Vector4 dark = new(0, 0, 0, 0.5f);

    readonly WindowContext context;
    readonly Action<CosCommand> pressed;
    readonly UiRect root, slots, tab, arrow;
    readonly List<(CosCommand Command, UiRect Icon)> icons = new(6);
    CosInfo? pet;
    CosKind? built;
    bool riding, open;
    float shown, width;

    public ZyrCosCommandBar(WindowContext context, Action<CosCommand> pressed)
    {
        (this.context, this.pressed) = (context, pressed);
        open = !FoldPill.Kept(FoldKey);
        shown = open ? 1 : 0;
        root = ZyrUi.Rect(context.Root, "COS command");
        var clip = ZyrUi.Fill(ZyrUi.Rect(root, "Clip"));
        clip.Owner.Add<ClipMask>();
        slots = PcLayoutBuilder.Place(clip, "Slots", 0, 0, 0, CosCommandBar.Height, context.Scale);
        tab = PcLayoutBuilder.Place(root, "Fold", -TabWidth, 0, TabWidth + TabOverlap, CosCommandBar.Height, context.Scale);
        ZyrUi.Fill(ZyrUi.Rect(tab, "Ground")).Owner.Add<SpritePicture>(ground =>
        {
            (ground.Sprite, ground.Sliced, ground.PixelsPerUnit) = (ZyrUiTextures.Sprite(Pictures + "window_end.ddj", new(8, 7, 8, 9)), true, 1 / context.Scale);
            (ground.Color, ground.TakesTouches) = (ground.Sprite == null ? dark : Vector4.One, false);
        });
        FillTab();
        arrow = PcLayoutBuilder.Place(tab, "Arrow", (TabWidth - ArrowInk) / 2f, (CosCommandBar.Height - ArrowInk) / 2f, ArrowSide, ArrowSide, context.Scale);
        HudKit.MakeButton(tab, null, Fold);
        ShowArrow();
        arrow.Owner.Get<Button>()!.Clicked += Fold;
        root.Owner.ActiveSelf = false;
        // The tab stands out at the left.
        ScreenSpace.Of(context.Root).Claim(ScreenPlace.PetOrders, root, () => new Vector2((open ? width : 0) + TabWidth, CosCommandBar.Height) * context.Scale);
    }

    /// <param name="right">From the screen's right edge, in units.</param>
    /// <param name="top">From its top.</param>
    public void Show(CosInfo pet, bool riding, float right, float top)
    {
        // The next pet's orders take the same places.
        if (this.pet?.UniqueId != pet.UniqueId)
            UiInput.DropTaps(root.Owner);
        (this.pet, this.riding) = (pet, riding);
        if (built != pet.Kind)
            Build(pet.Kind);
        foreach (var (command, icon) in icons)
            if (HudKit.SetPicture(icon, CosCommandBar.Icon(command, pet, riding)) is { } picture)
                (picture.IsEnabled, picture.Color) = (true, picture.Texture == null ? dark : Vector4.One);
        var size = HudKit.Snap(new Vector2(width, CosCommandBar.Height) * context.Scale);
        root.Hang(Vector2.One, HudKit.Snap(new(-right, -top)), size);
        Slide();
        root.Owner.ActiveSelf = true;
    }

    public void Hide() => root.Owner.ActiveSelf = false;

    public void Tick(float deltaTime)
    {
        if (shown == (open ? 1 : 0) || !root.Owner.ActiveSelf)
            return;
        shown = CosCommandBar.Slide(shown, open, deltaTime);
        Slide();
    }

    // A plain ground inside the frame, which otherwise looks like one more order's.
    void FillTab()
    {
        const float patchAt = 7, patchSide = 11, inset = 4, lower = 3;

        if (ZyrUiTextures.Get(Pictures + "tab.ddj") is not { } texture)
            return;
        var ground = PcLayoutBuilder.Place(tab, "Fill", inset, inset, TabWidth + TabOverlap - 2 * inset, CosCommandBar.Height - inset - lower, context.Scale);
        var (width, height) = (texture.Width, texture.Height);
        ground.Owner.Add<Picture>(fill => (fill.Texture, fill.TakesTouches, fill.Part) =
            (texture, false, new(patchAt / width, 1 - (patchAt + patchSide) / height, patchSide / width, patchSide / height)));
    }

    void Fold()
    {
        open = !open;
        ShowArrow();
        FoldPill.Keep(FoldKey, !open);
    }

    void ShowArrow() => HudKit.MakeButton(arrow, Pictures + (open ? "close.ddj" : "open.ddj"), null);

    void Slide()
    {
        var hidden = (1 - shown) * width;
        slots.AnchoredPosition = HudKit.Snap(new(hidden * context.Scale, 0));
        tab.AnchoredPosition = HudKit.Snap(new((hidden - TabWidth) * context.Scale, 0));
        slots.Owner.ActiveSelf = shown > 0;
    }

    void Build(CosKind kind)
    {
        foreach (var (_, icon) in icons)
            icon.ParentRect!.Owner.Destroy();
        icons.Clear();
        (built, width) = (kind, 0);
        var commands = CosCommandBar.Commands(kind);
        for (var i = 0; i < commands.Count; i++)
        {
            var (command, slot) = (commands[i], CosCommandBar.SlotAt(i, commands.Count));
            var frame = PcLayoutBuilder.Place(slots, $"Pet {command}", width, 0, slot.Width, CosCommandBar.Height, context.Scale);
            HudKit.SetPicture(frame, slot.Picture);
            var icon = PcLayoutBuilder.Place(frame, "Icon", slot.IconX, CosCommandBar.IconY, CosCommandBar.IconSide, CosCommandBar.IconSide, context.Scale);
            HudKit.MakeButton(icon, null, () => pressed(command));
            ControlTip.On(icon, () => pet == null ? null : CosCommandBar.Help(command, pet, riding, ZyrOptions.Current.Keys, context.Text),
                context.Scale, blockClick: true, TooltipWidth.ItemWrapPx)?.HeldSeconds = HelpSeconds;
            icons.Add((command, icon));
            width += slot.Step;
        }
    }
}
