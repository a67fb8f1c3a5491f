using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Covers everything while the player is on the way somewhere, and takes all touches. There is one at a time.</summary>
public sealed class ZyrLoadingScreen : Component
{
    public const int SortingOrder = 32000;

    // In units.
    const float PanelWidth = 760, PanelHeight = 120, PanelBottom = 150, LineHeight = 40, LineTop = 10, BackWidth = 240, BackHeight = 46, BackBottom = 12;
    const int LineSize = 24;

    UiRect root = null!, gauge = null!;
    Picture picture = null!, form = null!, fill = null!, caption = null!;
    Texture? texture;
    string? path;
    int mode = -1;
    float progress;
    UiRect? relogin;
    PcText line = null!;
    Action? back;

    public static ZyrLoadingScreen? Current { get; private set; }

    /// <summary>0 to 1.</summary>
    public float Progress => progress;

    public bool ReloginShown => relogin is { Owner.ActiveSelf: true };

    /// <summary>Shows the screen, or the next picture on the one that shows.</summary>
    /// <param name="mode">Why the player waits, by <see cref="LoadingScreen"/>'s numbers.</param>
    /// <param name="region">Where to.</param>
    public static ZyrLoadingScreen? Show(UiRect? canvas, int mode, ushort region)
    {
        if (Current is { Gone: false } shown)
        {
            shown.SetPicture(mode, region);
            shown.SetProgress(0);
            shown.Owner.Index = int.MaxValue;
            return shown;
        }
        if (canvas == null)
            return null;
        Current = ZyrUi.Fill(ZyrUi.Rect(canvas, "Loading screen")).Owner.Add<ZyrLoadingScreen>();
        Current.SetPicture(mode, region);
        return Current;
    }

    public static void CloseCurrent() => Current?.Close();

    public void Close()
    {
        if (Current == this)
            Current = null;
        Owner.Destroy();
    }

    public void SetProgress(float progress)
    {
        this.progress = float.IsNaN(progress) ? 0 : Math.Clamp(progress, 0, 1);
        FillGauge();
    }

    public void SetPicture(int mode, ushort region)
    {
        // Who enters the world in several steps goes on seeing the same picture.
        if (mode == LoadingScreen.ModeEnterWorld && mode == this.mode && path != null)
            return;
        this.mode = mode;
        var wanted = LoadingScreen.Picture(mode, region, Random.Shared.Next());
        if (wanted != path)
            _ = ShowPicture(path = wanted);
    }

    // A large picture: what is being loaded doesn't wait for it.
    async Task ShowPicture(string? wanted)
    {
        var next = wanted == null ? null : await ZyrUiTextures.LoadLater(wanted);
        if (Gone || path != wanted)
        {
            next?.Destroy();
            return;
        }
        texture?.Destroy();
        picture.Texture = texture = next;
        picture.IsEnabled = texture != null;
        if (texture == null)
            path = null;
    }

    /// <summary>Tells of a new login on its own, which the player can break off.</summary>
    public void ShowRelogin(string? text, Action? back)
    {
        this.back = back;
        relogin ??= MakeRelogin();
        line.Text = text ?? "";
        relogin.Owner.ActiveSelf = true;
    }

    public void HideRelogin()
    {
        back = null;
        if (relogin != null)
            relogin.Owner.ActiveSelf = false;
    }

    protected override void Made()
    {
        root = (UiRect)Transform;
        Owner.Add<Canvas>(static own => (own.OwnSorting, own.SortingOrder) = (true, SortingOrder));
        Owner.Add<Picture>(static black => black.Color = new(0, 0, 0, 1));
        picture = Piece(root, "Picture", null);
        form = Piece(root, "Form", LoadingScreen.FormPicture);
        gauge = ZyrUi.Rect(root, "Gauge");
        fill = Piece(gauge, "Fill", LoadingScreen.GaugePicture);
        caption = Piece(root, "Now loading", LoadingScreen.TextPicture);
        root.Resized += Place;
        Place();
        Owner.Add<Keys>();
    }

    protected override void Destroyed()
    {
        texture?.Destroy();
        if (Current == this)
            Current = null;
    }

    static Picture Piece(UiRect parent, string name, string? ddj)
    {
        var texture = ZyrUiTextures.Get(ddj);
        return ZyrUi.Rect(parent, name).Owner.Add<Picture>(piece => (piece.Texture, piece.TakesTouches, piece.IsEnabled) = (texture, false, texture != null));
    }

    void Place()
    {
        var size = root.Size;
        var share = size / new Vector2(LoadingScreen.ScreenWidth, LoadingScreen.ScreenHeight);
        Put(picture.Rect, LoadingScreen.FillRect(size.X, size.Y), Vector2.One);
        Put(form.Rect, LoadingScreen.FormRect, share);
        Put(gauge, LoadingScreen.GaugeRect, share);
        Put(caption.Rect, LoadingScreen.TextRect, share);
        FillGauge();

        static void Put(UiRect rect, PlaceRect at, Vector2 share) => rect.Hang(new(0, 1),
            PcLayoutBuilder.Snap(new(at.X * share.X, -at.Y * share.Y)), PcLayoutBuilder.Snap(new(at.Width * share.X, at.Height * share.Y)));
    }

    // The picture is cut off, not squeezed.
    void FillGauge()
    {
        var size = gauge.Size;
        fill.Rect.Hang(new(0, 1), default, new(MathF.Round(size.X * progress), size.Y));
        fill.Part = new(0, 0, progress, 1);
        fill.IsEnabled = fill.Texture != null && progress > 0;
    }

    UiRect MakeRelogin()
    {
        var panel = ZyrUi.Rect(root, "Relogin");
        panel.Hang(new(0.5f, 0), new(0, PanelBottom), new(PanelWidth, PanelHeight));
        panel.Owner.Add<Picture>(static ground => ground.Color = new(0, 0, 0, 0.6f));
        line = ZyrUi.Label(panel, "", LineSize, Alignment.MiddleCenter, Vector4.One);
        line.RichText = false;
        ZyrUi.Anchor(line.Rect, new(0, 1), new(1, 1), new(0, -LineTop - LineHeight), new(0, -LineTop));
        var button = ZyrUi.Button(panel, ZyrGame.ReloginBack, GoBack, BackHeight);
        ((UiRect)button.Transform).Hang(new(0.5f, 0), new(0, BackBottom), new(BackWidth, BackHeight));
        return panel;
    }

    void GoBack()
    {
        var armed = back;
        back = null;
        armed?.Invoke();
    }

    /// <summary>Takes Escape and Enter from whatever lies below the picture.</summary>
    sealed class Keys : OpenWindow
    {
        protected internal override bool WantsEnter => true;

        // Nobody reads it: it only keeps the keys away.
        protected override void Enabled()
        {
            base.Enabled();
            SeenSince = null;
        }

        protected internal override bool TakeEscape() => true;
        protected internal override bool TakeEnter() => true;
    }
}
