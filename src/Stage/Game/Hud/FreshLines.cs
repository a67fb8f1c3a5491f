using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Brings lines before the windows that cover them while they are new, on a ground that makes them readable: why a stall or
/// an exchange refuses is told there. Clicks go on to the window.
/// </summary>
[UpdateOrder(late: FrameOrder.Windows + 1)]
public sealed class FreshLines : Component
{
    /// <summary>As long as the banners in the middle stay.</summary>
    public const double Seconds = NotifyWindow.ShowMs / 1000d;

    /// <summary>Told when they come forward and go back, for lines that show less there.</summary>
    public Action<bool>? Changed { get; set; }

    /// <summary>Height of what shows there, in units; 0 for all.</summary>
    public float Height
    {
        get;
        set
        {
            field = value;
            SizeGround();
        }
    }

    bool isForward;
    Picture? ground;
    GroupAlpha group = null!;
    double until;
    int indexBefore = -1;

    public static FreshLines On(UiRect lines) => lines.Owner.Get<FreshLines>() ?? lines.Owner.Add<FreshLines>(static fresh => fresh.group = fresh.Owner.Get<GroupAlpha>() ?? fresh.Owner.Add<GroupAlpha>());

    public bool IsNew => Clock.Real < until;

    /// <summary>A window lies over them.</summary>
    public bool IsCovered => Cover() != null;

    /// <summary>Something new stands there.</summary>
    public void Show() => until = Clock.Real + Seconds;

    /// <summary>Nobody wants to see it any more.</summary>
    public void Hide() => until = 0;

    protected override void LateUpdate()
    {
        if (IsNew && Cover() is { } cover)
            ComeForward(cover.Index);
        else if (isForward)
            GoBack();
    }

    protected override void Disabled() => GoBack();

    /// <summary>The uppermost panel of a window that lies over the lines.</summary>
    SceneObject? Cover()
    {
        SceneObject? best = null;
        var area = ((UiRect)Transform).ScreenArea;
        foreach (var window in OpenWindows.All)
        {
            if (window.ShownRect is not { } rect || rect.ScreenArea.Overlap(area) is not { Width: > 0, Height: > 0 })
                continue;
            if (window.PanelIn(Owner.Parent) is { } panel && panel != Owner && (best == null || panel.Index > best.Index))
                best = panel;
        }
        return best;
    }

    void ComeForward(int cover)
    {
        if (ground == null)
        {
            var rect = ZyrUi.Fill(ZyrUi.Rect((UiRect)Transform, "Ground"));
            ground = rect.Owner.Add<Picture>(static ground => (ground.Color, ground.TakesTouches) = (SystemLineRow.GroundColor, false));
            rect.Owner.Index = 0;
            SizeGround();
        }
        Tell(true);
        ground.Owner.ActiveSelf = true;
        group.TakesTouches = false;
        if (Owner.Index > cover)
            return;
        if (indexBefore < 0)
            indexBefore = Owner.Index;
        // It leaves a place below the window, which moves down by it.
        Owner.Index = cover;
    }

    void SizeGround()
    {
        if (Height > 0 && ground?.Rect is { } rect)
            (rect.AnchorMax, rect.SizeDelta, rect.Pivot, rect.AnchoredPosition) = (new(1, 0), new(0, Height), new(0.5f, 0), default);
    }

    void Tell(bool forward)
    {
        if (forward == isForward)
            return;
        isForward = forward;
        Changed?.Invoke(forward);
    }

    void GoBack()
    {
        Tell(false);
        ground?.Owner.ActiveSelf = false;
        group.TakesTouches = true;
        if (indexBefore >= 0)
            Owner.Index = indexBefore;
        indexBefore = -1;
    }
}
