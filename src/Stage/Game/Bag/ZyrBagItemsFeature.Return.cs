using ZyrMobile.Data;
using ZyrMobile.Net;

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
        AskDestination(BundleBox, (mode, point) => World.TrySend(CompositeItemRules.UseRequest(bundle, linked, mode, point)));

    void AskReverseReturn(byte slot, ZyrItem item) => AskDestination(ReverseReturnBox.Box, (mode, point) =>
    {
        if (StillHolds(slot, item.RefItemId)?.Ref is not { Type: var type })
            return;
        World.TrySend(mode == ReverseReturnBox.ModeMapPoint ? InventoryProtocol.UseAtMapPoint(slot, type, point) : InventoryProtocol.Use(slot, type, mode));
    });

    bool AskDestination(int number, Action<byte, uint> go)
    {
        if (FreeBox(number) is not { } box)
            return false;
        // Belongs to this question alone.
        var point = 0u;
        var line = Line(box.Text(ReverseReturnBox.TextKey, ReverseReturnBox.TextFallback),
            ReverseReturnBox.TextX, ReverseReturnBox.TextY, ReverseReturnBox.TextWidth, ReverseReturnBox.TextHeight);
        Ask(box, number, ReverseReturnBox.Width, ReverseReturnBox.Height, ReverseReturnBox.FromCentreX, ReverseReturnBox.FromCentreY,
            [line], ReverseReturnBox.Buttons, answer =>
            {
                if (ReverseReturnBox.ModeOf(answer) is > 0 and var mode && (mode != ReverseReturnBox.ModeMapPoint || point != 0))
                    go((byte)mode, point);
            },
            button => !ReverseReturnBox.WaitsForMap(button.Answer) || PickMapPoint != null,
            answer => ReverseReturnBox.WaitsForMap(answer) && PickPoint());
        return box.IsOpen;

        bool PickPoint()
        {
            var isOver = false;
            return PickMapPoint?.Invoke(picked =>
            {
                if (isOver)
                    return;
                (isOver, point) = (true, picked);
                box.Answer(MapAnswer);
            }, () =>
            {
                if (!isOver)
                    box.Vanish();
                isOver = true;
            }) == true;
        }
    }
}
