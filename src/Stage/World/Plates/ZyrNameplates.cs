/*
 * Keeps the plates that have joined and lends each one that can be seen a view from a pool.
 * LateUpdate runs through them in the order of joining: it projects the place over the head onto
 * the canvas, drops what is out of view, too far or hidden, and fills the view of whoever is left.
 * Views and bars go back to their stacks through Release and ReleaseBar, which Leave calls too. At
 * intervals PutNearerAbove sorts the views, and the list and the order on the canvas have to
 * change together.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.World;

/// <summary>Draws the plates over all heads, above the picture and below the windows.</summary>
[UpdateOrder(late: FrameOrder.Plates)]
public sealed partial class ZyrNameplates : Component
{
    /// <summary>Those who came first count; the others wait until some have gone.</summary>
    public const int MostPlates = 640, MostDrawn = NameplateRules.MostDrawn;

    internal const int BelowWindows = -10;

    // Smaller differences change no order: neighbours who walk side by side must not flicker.
    const float LeastNearer = 3;
    // A new order has all plates gathered anew, and in a crowd somebody passes somebody in every frame.
    const double OrderInterval = 0.25;

    /// <summary>
    /// The first Join creates it, and a later one does so again once it no longer lives.
    /// </summary>
    static ZyrNameplates? overlay;
    static FortressIcons? fortressPictures;

    /// <summary>
    /// Dropped only; the next use of FortressPictures loads them from the files as they are then.
    /// </summary>
    static ZyrNameplates() => ClientFiles.Reloaded += static () => fortressPictures = null;

    readonly List<ZyrNameplate> plates = [];
    readonly Stack<NameplateView> freeViews = [];
    // In their order on the canvas: the farthest first.
    readonly List<NameplateView> views = [];
    readonly Stack<CapeChangeBar> freeBars = [];
    /// <summary>
    /// Windows whose gauges couldn't be built; they are neither tried nor reported again.
    /// </summary>
    readonly HashSet<QuickStateWindow> missingGauges = [];
    /// <summary>
    /// Kept, because a delegate made from the method at each call would be a new object for every
    /// plate in every frame.
    /// </summary>
    readonly Func<UiRect, QuickStateWindow, QuickStateView?> buildGauges;
    Canvas canvas = null!;
    bool gaugesFailed;
    double nextOrder;

    public ZyrNameplates() => buildGauges = BuildGauges;

    /// <summary>The player's target, drawn bold.</summary>
    public static uint SelectedUid { get; set; }
    /// <summary>Distances count from here; without it all are near.</summary>
    public static SceneObject? Viewer { get; set; }

    /// <summary>Who is hidden, and which mounts are in use: they show no name.</summary>
    public static Func<uint, bool>? HiddenOwner { get; set; }
    public static Func<uint, bool>? RiddenOwner { get; set; }
    /// <summary>Whose names the option for the own guild shows.</summary>
    public static Func<uint, bool>? SameGuildAsMine { get; set; }

    /// <summary>Gauges over heads, and the layouts of their windows.</summary>
    public static QuickStateSource? QuickState { get; set; }
    public static InterfaceRegistry? QuickStateLayouts { get; set; }

    public static FortressIcons FortressPictures => fortressPictures ??= FortressIcons.Load(ClientFiles.Files);

    /// <summary>Plates that counted as drawn in the last frame, those beside the screen too.</summary>
    public static int Drawn { get; private set; }

    /// <summary>
    /// A plate should join once: the list takes duplicates, and Leave removes only one entry.
    /// </summary>
    internal static void Join(ZyrNameplate plate)
    {
        if (!overlay.Lives())
        {
            var canvas = ZyrUi.CreateCanvas("Nameplates");
            (canvas.SortingOrder, canvas.TakesTouches) = (BelowWindows, false);
            overlay = canvas.Owner.Add<ZyrNameplates>(all => all.canvas = canvas);
        }
        overlay.plates.Add(plate);
    }

    /// <summary>
    /// View and bar are given back here because LateUpdate no longer comes across the plate. Those
    /// behind it in the list move up, so one that waited beyond MostPlates may now count.
    /// </summary>
    internal static void Leave(ZyrNameplate plate)
    {
        if (!overlay.Lives())
            return;
        overlay.plates.Remove(plate);
        overlay.Release(plate);
        overlay.ReleaseBar(plate);
    }

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Nameplates);
        if (Cameras.Main is not { } camera)
            return;
        var size = ((UiRect)Transform).Size;
        var options = ZyrOptions.Current;
        var viewer = Viewer.Lives() ? Viewer.Transform.Position : (Vector3?)null;
        var sight = camera.Sight;
        Drawn = 0;
        // Once MostDrawn is reached, all later plates lose their views, however near they are: the
        // order of joining decides.
        for (var i = 0; i < plates.Count && i < MostPlates; i++)
        {
            var plate = plates[i];
            var place = plate.Place;
            var seen = sight.Of(place);
            var inView = seen.Z > 0 && seen.Z < camera.Far;
            // Sight gives shares of the screen, so 0.5 on a canvas 800 wide becomes 400.
            var at = new Vector2(seen.X, seen.Y) * size;
            // Stands before the tests below, so neither distance, hidden owners nor MostDrawn take
            // a bar away.
            ShowBar(plate, at, inView);
            if (!inView || Drawn == MostDrawn || !IsNear(plate, place, viewer) || IsOwner(HiddenOwner, plate))
            {
                Release(plate);
                continue;
            }
            // With text the plate counts anyway, and beside the screen nothing of it is drawn, so
            // its gauges needn't be asked for. Without text they decide whether it counts.
            var (hasText, isBeside) = (HasText(plate), IsBeside(plate, at, size));
            var gauges = hasText && isBeside ? default : GaugesOf(plate);
            var counts = hasText || gauges.Window != QuickStateWindow.None;
            if (counts)
                Drawn++;
            if (!counts || isBeside)
            {
                Release(plate);
                continue;
            }
            if (plate.View == null)
            {
                plate.View = freeViews.TryPop(out var free) ? free : new((UiRect)Transform);
                plate.View.Owner.ActiveSelf = true;
                // The last place on the canvas, as Add gives it the last one in the list. It lies
                // above all others until the next sorting.
                plate.View.Owner.Index = int.MaxValue;
                views.Add(plate.View);
            }
            plate.View.Away = seen.Z;
            plate.View.Show(plate, LookOf(plate, options, gauges.Window != QuickStateWindow.None), at);
            plate.View.ShowGauges(gauges, buildGauges);
        }
        if (Clock.UnscaledTime < nextOrder)
            return;
        nextOrder = Clock.UnscaledTime + OrderInterval;
        PutNearerAbove();
    }

    /// <summary>Where plates meet, the nearer one is read.</summary>
    void PutNearerAbove()
    {
        // Sorts by insertion, which costs little while the order hardly changes. With depths 50,
        // 48 and 52, the last passes 48, which is more than 3 nearer, but not 50: the result is
        // 50, 52, 48.
        for (var i = 1; i < views.Count; i++)
        {
            var (view, at) = (views[i], i);
            while (at > 0 && views[at - 1].Away < view.Away - LeastNearer)
                at--;
            if (at == i)
                continue;
            // Read from the neighbour before the list changes. The canvas holds bars as well, so a
            // place in the list is no place on the canvas.
            view.Owner.Index = views[at].Owner.Index;
            views.RemoveAt(i);
            views.Insert(at, view);
        }
    }

    /// <summary>
    /// An owner of 0 fits no rule, and a rule that isn't set fits nobody.
    /// </summary>
    static bool IsOwner(Func<uint, bool>? rule, ZyrNameplate plate) => plate.OwnerUid != 0 && rule?.Invoke(plate.OwnerUid) == true;

    /// <summary>Whether it lies beside the screen with all its lines.</summary>
    static bool IsBeside(ZyrNameplate plate, Vector2 at, Vector2 screen)
    {
        // How far the place lies beyond an edge, negative inside. At X = -50 on a screen 1000 wide
        // it is the larger of 50 and -1050, so 50; half the plate's width must be less than that
        // for it to be beside.
        var away = Vector2.Max(-at, at - screen);
        return away.Y > NameplateView.MostHeight || away.X > 0 && away.X > NameplateView.MostWidth(plate) / 2;
    }

    static bool HasText(ZyrNameplate plate) => !(string.IsNullOrEmpty(plate.Name) && string.IsNullOrEmpty(plate.Guild) &&
        string.IsNullOrEmpty(plate.Speech) && string.IsNullOrEmpty(plate.Stall));

    QuickStateBar GaugesOf(ZyrNameplate plate)
    {
        if (QuickState is not { } source || plate.OwnerUid == 0 || plate.Kind == PlateKind.Item)
            return default;
        // A source that throws costs this plate its gauges, not the others their update; only the
        // first failure is logged.
        try
        {
            return source(plate.OwnerUid, plate.Kind);
        }
        catch (Exception failure)
        {
            if (!gaugesFailed)
                Log.Error("[ZyrMobile] asking for the gauges over a head", failure);
            gaugesFailed = true;
            return default;
        }
    }

    QuickStateView? BuildGauges(UiRect parent, QuickStateWindow window)
    {
        if (missingGauges.Contains(window))
            return null;
        var built = QuickStateView.Build(parent, QuickStateLayouts, window, NameplateView.Zoom);
        if (built == null && missingGauges.Add(window))
            Log.Warning($"[ZyrMobile] condition bar: no {QuickStateView.FileOf(window)} or its pictures");
        return built;
    }

    void ShowBar(ZyrNameplate plate, Vector2 at, bool inView)
    {
        // Computed from the start time, so a bar runs on while nobody sees it. A negative width
        // means that it is over, and BarSeconds = 0 keeps it from being asked for again.
        var width = plate.BarSeconds == 0 ? -1 : CapeChangeBar.WidthAt(plate.BarSeconds, Clock.UnscaledTime - plate.BarStart);
        if (width < 0)
            plate.BarSeconds = 0;
        if (width < 0 || !inView)
        {
            ReleaseBar(plate);
            return;
        }
        if (plate.Bar == null)
        {
            plate.Bar = freeBars.TryPop(out var free) ? free : new((UiRect)Transform);
            plate.Bar.Owner.ActiveSelf = true;
        }
        plate.Bar.Show(at, width);
    }

    /// <summary>
    /// Does nothing without a view, so callers needn't check. The plate lets go of the view before
    /// it is pushed, or two plates could end up with the same one.
    /// </summary>
    void Release(ZyrNameplate plate)
    {
        if (plate.View is not { } view)
            return;
        plate.View = null;
        view.Forget();
        views.Remove(view);
        view.Owner.ActiveSelf = false;
        freeViews.Push(view);
    }

    void ReleaseBar(ZyrNameplate plate)
    {
        if (plate.Bar is not { } bar)
            return;
        plate.Bar = null;
        bar.Owner.ActiveSelf = false;
        freeBars.Push(bar);
    }
}
