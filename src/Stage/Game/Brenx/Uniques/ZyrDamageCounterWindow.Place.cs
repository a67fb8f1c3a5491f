using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Where the board stands: beside the target's window, until the player moves it.
public sealed partial class ZyrDamageCounterWindow
{
    public const string PlaceKeyX = "ZyrMobile.DamageCounterX", PlaceKeyY = "ZyrMobile.DamageCounterY";

    // A window that was moved less stands where it was put.
    const float PlacedTolerance = 1;

    ScreenSpace.Piece? planned;
    Vector2 placedAt;

    /// <summary>Canvas units that its button takes at its right.</summary>
    public float SideRoom { get; init; }

    /// <summary>Where the player left it, else right of the target's window.</summary>
    void Put(UiRect root)
    {
        var kept = Preferences.Current;
        var at = kept.Has(PlaceKeyX) && kept.Has(PlaceKeyY) ? new(kept.Get(PlaceKeyX, float.NaN), kept.Get(PlaceKeyY, float.NaN)) : new Vector2(float.NaN);
        if (!float.IsFinite(at.X + at.Y))
        {
            at = PcLayoutBuilder.Snap(firstPlace(root.SizeDelta.X) * new Vector2(1, -1));
            planned ??= ScreenSpace.Of(Context.Root).Claim(ScreenPlace.Damage, root, Extent);
        }
        root.Hang(new(0, 1), at, root.SizeDelta);
        KeepInside(root);
    }

    /// <summary>With the party's board and the button beside it.</summary>
    Vector2 Extent() => new((partyBoard.Owner.ActiveSelf ? partyBoard.AreaIn(Context.Root).Right - Window!.Root.AreaIn(Context.Root).Left : Window!.Root.Size.X) + SideRoom, Window.Root.Size.Y);

    void LeavePlan()
    {
        placedAt = Window!.Root.AnchoredPosition;
        planned?.LeaveHere();
        planned = null;
    }

    void KeepPlace()
    {
        var at = Window!.Root.AnchoredPosition;
        if (Vector2.Distance(at, placedAt) <= PlacedTolerance)
        {
            Put(Window.Root);
            return;
        }
        Preferences.Current.Set(PlaceKeyX, at.X);
        Preferences.Current.Set(PlaceKeyY, at.Y);
        Preferences.Current.Save();
    }

    // With the party's board beside it.
    void KeepInside(UiRect root)
    {
        PcDragArea.KeepInside(root);
        if (!partyBoard.Owner.ActiveSelf)
            return;
        var over = partyBoard.AreaIn(Context.Root).Right - Context.Root.Area.Right;
        if (over > 0)
            root.AnchoredPosition -= new Vector2(over, 0);
    }
}
