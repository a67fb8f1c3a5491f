using ZyrMobile.Stage.Game.Brenx.Reverse;

namespace ZyrMobile.Stage.Game;

// A reverse return scroll leads to one of three places, of which one is picked on the map.
public sealed partial class ZyrBagItemsFeature
{
    const int BundleBox = 36, MapAnswer = 3;

    /// <summary>
    /// Lets the player pick a point on the map: what follows with its number, and when the map is closed without one. False
    /// when the map can't be opened.
    /// </summary>
    public Func<Action<uint>, Action, bool>? PickMapPoint { get; set; }

    /// <summary>Asks the same for a scroll out of a bundle.</summary>
    /// <returns>Whether the question is open now.</returns>
    public bool AskBundleReverseReturn(uint bundle, uint linked) =>
        AskDestination(BundleBox, ReverseReturnBox.Buttons, null, (mode, point) => World.TrySend(CompositeItemRules.UseRequest(bundle, linked, mode, point)));

    void AskReverseReturn(byte slot, ZyrItem item) => AskDestination(ReverseReturnBox.Box, SavedPlaceBox.ScrollButtons(Extra?.KindOf(item.RefItemId) ?? 0), answer =>
    {
        if (answer == SavedPlaceBox.AnswerSpots)
            AskSavedPlace(SavedPlaceBox.Choose, slot, item.RefItemId);
        else if (answer == SavedPlaceBox.AnswerParty && Extra is { InParty: true } extra)
            extra.OpenParty(slot, item.RefItemId);
    }, (mode, point) =>
    {
        if (StillHolds(slot, item.RefItemId)?.Ref is not { Type: var type })
            return;
        UseSoon(slot, mode == ReverseReturnBox.ModeMapPoint ? InventoryProtocol.UseAtMapPoint(slot, type, point) : InventoryProtocol.Use(slot, type, mode));
    });

    /// <summary>Saves where the player is, or leads to what he saved.</summary>
    void AskSavedPlace(int number, byte slot, uint refItemId)
    {
        if (Extra is not { } extra || FreeBox(number) is not { } box)
            return;
        var (title, text) = SavedPlaceBox.Texts(number);
        var buttons = SavedPlaceBox.Buttons(number, extra.Spots.Regions);
        Ask(box, number, SavedPlaceBox.Width, SavedPlaceBox.Height(buttons.Length - 1), ReverseReturnBox.FromCentreX, ReverseReturnBox.FromCentreY,
            [Line(box.Text(text.Key, text.Fallback), ReverseReturnBox.TextX, ReverseReturnBox.TextY, ReverseReturnBox.TextWidth, ReverseReturnBox.TextHeight)], buttons,
            answer =>
            {
                if (answer == 0)
                    return;
                if (number == SavedPlaceBox.Go)
                    extra.MoveToSpot(slot, refItemId, answer - 1);
                else if (number == SavedPlaceBox.Save)
                    extra.SaveHere(answer - 1);
                else if (answer == SavedPlaceBox.ToGo)
                    AskSavedPlace(SavedPlaceBox.Go, slot, refItemId);
                else if (extra.InField)
                    AskSavedPlace(SavedPlaceBox.Save, slot, refItemId);
            },
            button => number != SavedPlaceBox.Choose || button.Answer != SavedPlaceBox.ToSave || extra.InField, title: title);
    }

    static ZyrReverseExtraFeature? Extra => ZyrReverseExtraFeature.Current;

    /// <param name="otherwise">Gets the answers that are no place of the usual kind.</param>
    bool AskDestination(int number, BoxButton[] buttons, Action<int>? otherwise, Action<byte, uint> go)
    {
        if (FreeBox(number) is not { } box)
            return false;
        // Belongs to this question alone.
        var point = 0u;
        var line = Line(box.Text(ReverseReturnBox.TextKey, ReverseReturnBox.TextFallback),
            ReverseReturnBox.TextX, ReverseReturnBox.TextY, ReverseReturnBox.TextWidth, ReverseReturnBox.TextHeight);
        var height = ReverseReturnBox.Height + SavedPlaceBox.RowStep * (buttons.Length - ReverseReturnBox.Buttons.Length);
        Ask(box, number, ReverseReturnBox.Width, height, ReverseReturnBox.FromCentreX, ReverseReturnBox.FromCentreY, [line], buttons, answer =>
            {
                otherwise?.Invoke(answer);
                if (ReverseReturnBox.ModeOf(answer) is > 0 and var mode && (mode != ReverseReturnBox.ModeMapPoint || point != 0))
                    go((byte)mode, point);
            },
            button => button.Answer == SavedPlaceBox.AnswerParty ? Extra is { InParty: true } : !ReverseReturnBox.WaitsForMap(button.Answer) || PickMapPoint != null,
            answer => ReverseReturnBox.WaitsForMap(answer) && PickPoint());
        return box.IsOpen;

        bool PickPoint()
        {
            // The map may still be open for a question that has ended since, and tells so when the next one opens it.
            var (isOver, question) = (false, box.Question);
            return PickMapPoint?.Invoke(picked =>
            {
                if (isOver || box.Question != question)
                    return;
                (isOver, point) = (true, picked);
                box.Answer(MapAnswer);
            }, () =>
            {
                if (!isOver && box.Question == question)
                    box.Vanish();
                isOver = true;
            }) == true;
        }
    }
}
