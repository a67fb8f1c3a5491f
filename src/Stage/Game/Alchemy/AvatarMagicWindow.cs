using ZyrMobile.Stage.Game.Alchemy;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Offers magic options for an avatar item that the player takes out of his bag.</summary>
sealed class AvatarMagicWindow(WindowContext context, ZyrAvatarMagicFeature feature, Inventory bag) : FramedBox(context, "Grant magic attribute", 272, 395), IBagPartner
{
    const string Prefix = "GDR_GRANT_MAGIC_ATTRIBUTE_", RowFile = "ifgrantmagicattributeslot.txt", RowText = "GDR_GRANT_MAGIC_ATTRIBUT_SLOT"; // misspelt in the layouts
    const string SelectedRow = @"interface\guild\gil_bar02_select.ddj", PlainRow = @"interface\guild\gil_bar02_deselect.ddj";

    // Desktop pixels.
    const int RowsShown = 5, RowX = 20, RowY = 226, RowWidth = 215, RowHeight = 24, RowPitch = 23, GuideLine = 20;

    // Stand where the rows do.
    const int FirstPlaceholder = 40;

    readonly Row[] rows = new Row[RowsShown];
    readonly AwaitedAnswer grant = new();
    List<MagicOption> options = [];
    MagicOption? chosen;
    RowScroll scroll = null!;
    PcSlot? slot;
    ZyrItem? item;
    byte itemPlace;

    sealed record Row(Picture Bar, PcText? Text);

    protected override string LayoutFile => "ifgrantmagicattributewnd.txt";
    protected override IReadOnlyList<string> Sections => ["Create", "OptionList"];
    protected override string Title => Context.Say(AvatarMagicProtocol.TitleKey, "Att.Grant");
    protected override bool HasClose => true;
    protected override long Revision => bag.Changes;

    public string? BagActionLabel(byte place, ZyrItem other) => other.Ref is { } row && other != item && AvatarMagicProtocol.Accepts(row.Type) ? Title : null;

    public bool BagAction(byte place, ZyrItem other)
    {
        Put(place, other);
        return true;
    }

    public bool DropFromBag(byte place, ZyrItem other, Vector2 screen)
    {
        if (!IsOpen || !IconDrag.IsOver(Window!.Root, screen))
            return false;
        Put(place, other);
        return true;
    }

    public bool BagSlotTapped(byte place) => false;
    public bool HoldsBagSlot(byte place) => item != null && place == itemPlace;

    /// <summary>The server has granted the option, or refused it.</summary>
    public void Answered() => grant.Answered();

    /// <summary>The server changed an item in the bag.</summary>
    public void OnGranted(byte place)
    {
        if (item == null || place != itemPlace || bag.Get(place) is not { } changed)
            return;
        item = changed;
        Offer();
    }

    public override void CloseByPlayer() => feature.CloseByPlayer();

    protected override void Built(PcWindow window)
    {
        var place = window[Prefix + "DESC"];
        // Other layouts have a text of their own there.
        if (place != null && place.Owner.Get<PcTextList>() == null)
            foreach (var own in place.Owner.Children)
                own.ActiveSelf = false;
        if (PcTextList.Create(place, 0, Alignment.UpperLeft, Context.Scale, GuideLine) is { } guide)
        {
            guide.LineHeight = GuideLine;
            AlchemyUi.ShowSml(guide, Context.Say(AvatarMagicProtocol.GuideKey, ""), uint.MaxValue, []);
        }
        if (window[Prefix + "ITEM_SLOT"] is { } rect)
        {
            slot = new(rect, 0, null, Context.Scale, null);
            IconDragHandle.OnSlot(slot, () => IsOpen, static () => { }, screen =>
            {
                if (feature.IsOverBag(screen))
                    TakeOut();
            });
        }
        window.Use(Prefix + "CONFIRM_BTN", Confirm);
        window.Use(Prefix + "CANCEL_BTN", CloseByPlayer);
        for (var i = 0; i < RowsShown; i++)
        {
            window.ById.GetValueOrDefault(FirstPlaceholder + i)?.Owner.ActiveSelf = false;
            rows[i] = MakeRow(window.Root, i);
        }
        scroll = RowScroll.InPlaceOf(Prefix + "LIST_SCROLLMGR", window, Context, RowX, RowY, RowWidth + 16, 119, RowsShown, Changed);
    }

    protected override void Opened()
    {
        base.Opened();
        feature.OnOpened(Window!.Root, isNew: !WasOpen);
        // What lies in it stays there when the NPC's line is chosen again.
        if (!WasOpen)
            TakeOut();
    }

    protected override void Closed()
    {
        TakeOut();
        feature.ShowInBag();
    }

    protected override void Redraw(PcWindow window)
    {
        if (item != null && bag.Get(itemPlace) != item)
            TakeOut();
        slot?.Set(item, showCount: false);
        window.SetText(Prefix + "ITEM_NAME", AvatarMagicProtocol.HeaderText(item, feature.Options, Context.Text));
        scroll.Fit(options.Count);
        for (var i = 0; i < RowsShown; i++)
        {
            var option = OptionAt(i);
            rows[i].Bar.Texture = ZyrUiTextures.Get(option != null && option == chosen ? SelectedRow : PlainRow);
            rows[i].Bar.Color = rows[i].Bar.Texture == null ? default : Vector4.One;
            rows[i].Text?.Text = AvatarMagicProtocol.RowText(option, Context.Text);
        }
        feature.ShowInBag();
    }

    Row MakeRow(UiRect root, int i)
    {
        var rect = PcLayoutBuilder.Place(root, $"Row {i}", RowX, RowY + i * RowPitch, RowWidth, RowHeight, Context.Scale);
        var bar = rect.Owner.Add<Picture>();
        var view = Context.BuildPart(rect, RowFile);
        rect.Owner.Add<Button>(button => (button.Target, button.Transition) = (bar, Transition.None)).Clicked += () =>
        {
            // Below the last option, the rows are empty.
            chosen = OptionAt(i) ?? chosen;
            Changed();
        };
        return new(bar, view.Text(RowText));
    }

    MagicOption? OptionAt(int row) => scroll.Top + row < options.Count ? options[scroll.Top + row] : null;

    void Put(byte place, ZyrItem other)
    {
        if (other.Ref is not { } row || bag.Get(place) != other)
            return;
        if (!AvatarMagicProtocol.Accepts(row.Type))
        {
            feature.Tell(AvatarMagicProtocol.OnlyAvatarKey, "Granting of magic option is only possible on avatar items.");
            return;
        }
        (item, itemPlace) = (other, place);
        Offer();
        scroll.ToStart();
    }

    void Offer()
    {
        options = AvatarMagicProtocol.Candidates(item, feature.Assign, feature.Options);
        if (options.Count > AvatarMagicProtocol.MaxRows)
            options.RemoveRange(AvatarMagicProtocol.MaxRows, options.Count - AvatarMagicProtocol.MaxRows);
        chosen = null;
        Changed();
    }

    void TakeOut()
    {
        item = null;
        Offer();
    }

    void Confirm()
    {
        if (item == null || chosen == null || bag.Get(itemPlace) != item || grant.IsPending)
            return;
        if (AvatarMagicProtocol.CanGrant(item, feature.Options))
        {
            grant.Asked();
            Context.Send(AvatarMagicProtocol.Grant(itemPlace, chosen.Name));
            Log.Info($"{ZyrAvatarMagicFeature.LogName}0x{AvatarMagicProtocol.GrantRequest:X4} slot {itemPlace} {chosen.Name}");
        }
        else
            feature.Tell(AvatarMagicProtocol.AddErrorKey, "Additional magic options cannot be granted.");
    }
}
