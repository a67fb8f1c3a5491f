using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The window itself: the partner's things above, the player's below. Sizes are desktop pixels.
public sealed partial class ZyrExchangeWindow
{
    const int Width = 365, Height = 500, Columns = 6, Pitch = 36, Left = 21, Side = 32;
    const int PartnerSlot = 100, MySlot = 200, PartnerPicture = 150, MyPicture = 250, RedFrame = 155;
    const int LogLines = 40, LogLineHeight = 14, PictureInset = 2;

    /// <summary>Over the gold of whoever has confirmed. Over his things lies the picture that <see cref="PcSlot.ExchangeLocked"/> shows.</summary>
    static readonly Vector4 confirmedShade = new(0, 0, 0, 128 / 255f);

    readonly PcSlot[] mySlots = new PcSlot[ExchangeProtocol.MaxItems], partnerSlots = new PcSlot[ExchangeProtocol.MaxItems];
    readonly Dictionary<UiRect, (Vector2 At, Vector2 Size)> ownPlaces = [];
    PcWindow content = null!;
    TradeTooltip tooltip = null!;
    PcText? myTitle, partnerTitle;
    PcTextList? log;
    ExchangePortrait? myPortrait, partnerPortrait;
    Picture? redFrame;
    PcSlot? picked;
    ZyrEntity? me;
    Func<ZyrEntity, ZyrModel?>? figure;
    bool oldLayout;

    /// <param name="build">Makes the figures for the two portraits.</param>
    public void SetModels(Func<ZyrEntity, ZyrModel?> build)
    {
        figure = build;
        myPortrait?.Build = build;
        partnerPortrait?.Build = build;
    }

    protected override PcWindow Build() => ui.Frame("Exchange", "GDR_EXCHANGE", Width, Height, ui.Text("UIIT_STT_EXCHANGE", "Exchange"));

    protected override void Built(PcWindow window)
    {
        content = ui.Inner(window.Root, "ifexchange.txt");
        PcLayoutBuilder.OverFrame(window, content.Root);
        foreach (var unused in (string[])["GDR_EXCHANGE_USER_NAME", "GDR_EXCHANGE_USER_VISUAL_EFFECT", "GDR_EXCHANGE_USER_VISUAL_TOOLTIP"])
            content.Find(unused)?.Owner.ActiveSelf = false;
        for (var i = 0; i < ExchangeProtocol.MaxItems; i++)
        {
            partnerSlots[i] = MakeSlot(i, PartnerSlot, 72);
            mySlots[i] = MakeSlot(i, MySlot, 215);
            MakeDraggable(mySlots[i]);
        }
        partnerTitle = TitleOf("GDR_EXCHANGE_OTHER_SUBFRAME", 38);
        myTitle = TitleOf("GDR_EXCHANGE_MY_SUBFRAME", 182);
        log = content.Find<PcTextList>("GDR_EXCHANGE_TEXT_BOX") ??
            PcLayoutBuilder.AddTextList(content.Root, "Log", 14, 342, 337, 87, Context.Scale, Alignment.UpperLeft, LogLineHeight);
        (log.LineHeight, log.MaxLines, log.FollowBottom) = (LogLineHeight, LogLines, true);
        OnClick("GDR_EXCHANGE_BUTTON_EXCHANGE", PressExchange);
        OnClick("GDR_EXCHANGE_BUTTON_CANCEL", Cancel);
        OnClick("GDR_EXCHANGE_BUTTON_MONEYBTN", AskGold);
        myPortrait = PortraitIn(MyPicture);
        partnerPortrait = PortraitIn(PartnerPicture);
        if (partnerPortrait != null)
            PageKit.Tap(content.ById[PartnerPicture], ShowWarning);
        if (content.ById.GetValueOrDefault(RedFrame) is { } frame && frame.Owner.Get<Picture>() is { } picture)
        {
            (redFrame, picture.TakesTouches) = (picture, false);
            frame.Owner.Index = int.MaxValue;
            frame.Owner.Add<ExchangeRedFrame>(red => red.Shown = picture);
        }
        tooltip = new(window.Root, Context.Scale) { Unpick = Unpick };
        foreach (var slot in (PcSlot[])[.. mySlots, .. partnerSlots])
            ui.ExplainAtRest(slot, tooltip, Context.Scale);
    }

    protected override void Redraw(PcWindow window)
    {
        partnerTitle?.Text = ZyrUi.Plain(ExchangeProtocol.SideTitle(partnerName, partnerGuild, partnerJob, Context.Text));
        myTitle?.Text = ZyrUi.Plain(ExchangeProtocol.SideTitle(Ask(MyName), Ask(MyGuild),
            Handlers.Ask(MyJobState, ExchangeProtocol.NoJobSuit, "to give the job state"),
            Context.Text));
        Fill(partnerSlots, partner, button.PartnerConfirmed);
        Fill(mySlots, mine, button.MineConfirmed);
        ShowGold("GDR_EXCHANGE_STATIC_OTHERMONEY", partner.Gold, button.PartnerConfirmed);
        ShowGold("GDR_EXCHANGE_STATIC_MYMONEY", mine.Gold, button.MineConfirmed);
        redFrame?.Owner.ActiveSelf = warningText != "";
        if (content.Button("GDR_EXCHANGE_BUTTON_EXCHANGE") is { } exchange)
        {
            ZyrUi.SetLabel(exchange, button.MineConfirmed ? ui.Text("UIIT_CTL_ACKNOWLEDGMENT", "Approve") : ui.Text("UIIT_CTL_CONFIRM", "Confirm"));
            exchange.Interactable = button.Enabled;
        }
        Handlers.Run(BagLocksChanged, "after the offers of an exchange changed");

        static string? Ask(Func<string?>? hook) => Handlers.Ask(hook, null, "to name the player");
    }

    void Fill(PcSlot[] slots, ExchangeSide side, bool confirmed)
    {
        foreach (var slot in slots)
        {
            var item = side.Get(slot.Slot);
            // Its card would pass for that of what lies there now. The same thing may come anew, too, and keeps its card.
            if (slot.Item is { } read && item != read && (item == null || ui.TooltipText(item) != ui.TooltipText(read)))
            {
                if (slot == picked)
                    Unpick();
                ControlTip.Refresh(slot.Rect, null);
            }
            slot.ResetBadgeLock();
            slot.Set(item, TradeUi.ShowsCount(item));
            slot.ExchangeLocked = confirmed;
        }
    }

    void ShowGold(string control, ulong gold, bool confirmed)
    {
        const string shadeName = "Confirmed shade";

        if (content.Text(control) is not { } label)
            return;
        (label.Text, label.Color) = (GoldText.Format(gold), HudKit.Argb(GoldText.Color(gold)));
        var host = label.Rect.ParentRect!;
        var shade = host.Owner.Find(shadeName);
        if (shade == null && confirmed)
        {
            var picture = PageKit.Picture(host, shadeName);
            (picture.Color, picture.IsEnabled, shade) = (confirmedShade, true, picture.Owner);
        }
        shade?.ActiveSelf = confirmed;
    }

    PcSlot MakeSlot(int i, int firstId, int top)
    {
        var rect = content.ById.GetValueOrDefault(firstId + i) ??
            PcLayoutBuilder.Place(content.Root, $"Slot {firstId + i}", Left + i % Columns * Pitch, top + i / Columns * Pitch, Side, Side, Context.Scale);
        return new(rect, (byte)i, null, Context.Scale, Tapped) { BadgeLock = AlchemyData.BadgeLock };
    }

    PcText TitleOf(string control, int top)
    {
        if (content.Find(control)?.Owner.GetBelow<PcText>(inactiveToo: true) is { } known)
            return known;
        var frame = PcLayoutBuilder.Place(content.Root, control, 9, top, 346, 141, Context.Scale);
        frame.Owner.Index = 0;
        return PcLayoutBuilder.SubFrameTitle(frame, "", 346, Context.Scale);
    }

    void OnClick(string control, Action pressed) => content.Use(control, () => Handlers.Run(pressed, $"after a press on {control}"));

    ExchangePortrait? PortraitIn(int id)
    {
        if (content.ById.GetValueOrDefault(id) is not { } host)
            return null;
        var rect = ZyrUi.Rect(host, "Portrait");
        var inset = PictureInset * Context.Scale;
        rect.Fill(new(inset, inset, inset, inset));
        return rect.Owner.Add<ExchangePortrait>(portrait => portrait.Build = figure);
    }

    void ShowPortraits()
    {
        myPortrait?.Show(IsOpen && !oldLayout ? me : null);
        partnerPortrait?.Show(IsOpen && !oldLayout ? partnerEntity : null);
    }

    void ShowWarning()
    {
        Unpick();
        if (warningText != "")
            tooltip.ShowHelp(content.ById[PartnerPicture], ZyrUi.Plain(warningText));
    }

    void Tapped(PcSlot slot)
    {
        var isSame = slot == picked;
        Unpick();
        if (isSame || slot.Item is not { } item)
            return;
        (picked, slot.Selected) = (slot, true);
        tooltip.Show(slot.Rect, ui.TooltipText(item));
    }

    void Unpick()
    {
        picked?.Selected = false;
        picked = null;
        if (Window != null)
            tooltip.Hide();
    }

    void Log(string text, Vector4 color) => log?.AddLine(text, color);

    /// <summary>Servers may want the older, smaller window without portraits and log.</summary>
    void FollowOldLayout()
    {
        if (oldLayout == BrenxOldUi.OldExchangeWindow)
            return;
        oldLayout = BrenxOldUi.OldExchangeWindow;
        foreach (var place in BrenxOldUiPlaces.Exchange)
        {
            if (content.ById.GetValueOrDefault(place.Id) is not { } control)
                continue;
            ownPlaces.TryAdd(control, (control.AnchoredPosition, control.SizeDelta));
            if (oldLayout)
                PcLayoutBuilder.Move(control, place.X, place.Y, place.Width, place.Height, Context.Scale);
            else
                (control.AnchoredPosition, control.SizeDelta) = ownPlaces[control];
            // Out of sight, but not out of reach of a click beside the window.
            control.Owner.ActiveSelf = !oldLayout || place.X != BrenxOldUiPlaces.RemovedX;
        }
        var own = ui.Layouts.SizeOf("GDR_EXCHANGE", Width, Height);
        var (width, height) = oldLayout ? (BrenxOldUiPlaces.ExchangeWidth, BrenxOldUiPlaces.ExchangeHeight) : own;
        FitGrounds(new Vector2(own.Width - width, own.Height - height) * Context.Scale);
        foreach (var title in (ReadOnlySpan<PcText?>)[partnerTitle, myTitle])
            if (title?.Rect.ParentRect is { ParentRect: { } frame })
            {
                PcLayoutBuilder.MoveSubFrameTitle(title, frame.Size.X / Context.Scale, Context.Scale);
                title.SmallestSize = oldLayout ? title.Size * 2 / 3 : 0;
            }
        Root!.SizeDelta = PcLayoutBuilder.Snap(new Vector2(width, height) * Context.Scale);
        PcLayoutBuilder.MoveFrameTitle(Window!.Text("Title"), width, Context.Scale);
        PcLayoutBuilder.Move(Window.Find("Drag"), 10, 0, width - 21, 34, Context.Scale);
        PcLayoutBuilder.Move(Window.Find("Close"), width - 26, 10, 16, 16, Context.Scale);
        PcDragArea.KeepInside(Root);
    }

    /// <summary>What lies under everything keeps its distance from the window's edges.</summary>
    void FitGrounds(Vector2 missing)
    {
        foreach (var part in content.Root.Owner.Children)
            if (part.Transform is UiRect rect && !BrenxOldUiPlaces.Exchange.Any(place => content.ById.GetValueOrDefault(place.Id) == rect))
            {
                ownPlaces.TryAdd(rect, (rect.AnchoredPosition, rect.SizeDelta));
                var size = ownPlaces[rect].Size;
                if (size.X > Width / 2 * Context.Scale && size.Y > Height / 2 * Context.Scale)
                    rect.SizeDelta = size - missing;
            }
    }

    /// <summary>Draws attention to the partner: nine pictures of a sheet of four by four, one after the other.</summary>
    sealed class ExchangeRedFrame : Component
    {
        const int Frames = 9, Sheet = 4;
        const double Step = 0.1;

        public Picture Shown { get; set; } = null!;

        protected override void Update()
        {
            var frame = (int)(Clock.UnscaledTime / Step % Frames);
            const float side = 1f / Sheet;
            Shown.Part = new(frame % Sheet * side, 1 - side * (frame / Sheet + 1), side, side);
        }
    }
}
