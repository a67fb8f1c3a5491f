using System.Globalization;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The window itself: goods above, talk below. Sizes are desktop pixels.
public sealed partial class ZyrStallWindow
{
    const int Width = 467, Height = 490, SlotW = 208, SlotH = 44, PitchX = 206, PitchY = 41, Inset = 6;
    const int ChatLineHeight = 15;
    const string EmptyPicture = @"interface\stall\stl_slot_05.ddj", FullPicture = @"interface\stall\stl_slot_02.ddj";

    readonly Place[] places = new Place[Stall.Slots];
    PcWindow content = null!;
    TradeTooltip tooltip = null!;
    PcTextList? chat;
    PcEdit? chatInput;
    Picture? stateIcon;
    Button? offline;
    float titleWidth;
    int picked = -1;
    double pickedAt;

    protected override PcWindow Build() => ui.Frame("Stall", "GDR_STALL", Width, Height, ui.Text("UIIT_STT_STALL", "Stall"));

    protected override void Built(PcWindow window)
    {
        content = ui.Inner(window.Root, "ifstall.txt");
        PcLayoutBuilder.OverFrame(window, content.Root);
        ZyrUi.KeepInside(content.Text("GDR_STALL_STALLTITLE"));
        ZyrUi.KeepInside(content.Text("GDR_STALL_GREETING"));
        OnClick(content, "GDR_BTN_TRADINGSTATE", ToggleSelling);
        OnClick(content, "GDR_BTN_CHANGETITLE", () => AskText(title: true));
        OnClick(content, "GDR_BTN_OWNERMSG", () => AskText(title: false));
        stateIcon = content["GDR_STALL_OWNERSTATE_ICON"] is { } icon ? icon.Owner.Get<Picture>() ?? PageKit.Picture(icon, "State") : null;
        stateIcon?.TakesTouches = false;

        var tab = PcLayoutBuilder.PictureButton(content.Root, "Tab", @"interface\ifcommon\com_long_tab_on.ddj", 28, 86, 80, 24, Context.Scale);
        PcLayoutBuilder.AddText((UiRect)tab.Transform, ui.Text("UIIT_STT_SELL_GOODS", "Items to sell"), 0, 0, 80, 24, Alignment.MiddleCenter, Vector4.One, Context.Scale);
        tab.Interactable = false;

        var display = content.Find("GDR_STALL_DISPLAY") ?? PcLayoutBuilder.Place(content.Root, "GDR_STALL_DISPLAY", 22, 108, 423, 216, Context.Scale);
        display.Owner.GetBelow<PcScrollBar>(inactiveToo: true)?.Owner.ActiveSelf = false;
        for (byte i = 0; i < places.Length; i++)
            places[i] = new(this, display, i);
        PcDrawnRows.Fit([.. places.Select(static place => place.EmptyAt)], Context.Scale);
        PcDrawnRows.Fit([.. places.Select(static place => place.FullAt)], Context.Scale);

        // In some layouts the place for the chat holds it already.
        var talk = content.Find("GDR_CHAT_CHATMESSAGE") != null ? content : ui.Inner(content.Find("GDR_STALL_CHAT") ?? PcLayoutBuilder.Place(content.Root, "GDR_STALL_CHAT", 22, 357, 423, 110, Context.Scale), "ifchatmodule.txt");
        chat = List(talk, "GDR_CHAT_CHATMESSAGE", "GDR_CHAT_VSCROLL", new(9, 8, 270, 75), StallChat.MaxLines);
        chat.FollowBottom = true;
        people = new(List(talk, "GDR_CHAT_OTHERUSER", "GDR_CHAT_USERVSCROLL", new(318, 9, 80, 90), MostPeople));
        chatInput = talk.Edit("GDR_CHAT_INPUTBOX");
        if (chatInput != null)
        {
            chatInput.Limit = PcEdit.ChatLimit;
            chatInput.Submitted += SayInChat;
        }
        MakeOffline();
        tooltip = new(window.Root, Context.Scale) { Unpick = Unpick };
        foreach (var place in places)
            ui.ExplainAtRest(place.Slot, tooltip, Context.Scale, () => stall.Get(place.Slot.Slot) is { } good ? [ui.GoldPriceLine(ui.PriceLine(good.Price))] : null);
    }

    protected override void Redraw(PcWindow window)
    {
        if (content.Button("GDR_BTN_TRADINGSTATE") is { } state)
        {
            ZyrUi.SetLabel(state, stall.Selling ? ui.Text("UIIT_STT_END_STALL", "Modify stall") : ui.Text("UIIT_STT_START_STALL", "Open stall"));
            state.Interactable = mine;
        }
        content.Button("GDR_BTN_CHANGETITLE")?.Interactable = mine;
        content.Button("GDR_BTN_OWNERMSG")?.Interactable = mine;
        if (stateIcon != null && ZyrUiTextures.Get($@"interface\stall\stl_condition_icon_0{(stall.Selling ? 1 : 2)}.ddj") is { } sign)
            (stateIcon.Texture, stateIcon.IsEnabled) = (sign, true);
        content.SetText("GDR_STALL_OWNERSTATE_MSG", stall.Selling ? ui.Text("UIIT_STT_TRADING_NOW", "Operating") : ui.Text("UIIT_STT_STALL_MODIFYING", "Modifying"));
        content.SetText("GDR_STALL_STALLTITLE", Own(stall.Title, Stall.FirstNameKey, Stall.FirstName));
        content.SetText("GDR_STALL_GREETING", Own(stall.Message, Stall.FirstGreetingKey, Stall.FirstGreeting));
        ShowOffline();
        foreach (var place in places)
            place.Show(stall.Get(place.Slot.Slot), canChange: Changes);
        ShowPeople();
        if (picked >= 0 && stall.Get((byte)picked) == null)
            Unpick();
        Handlers.Run(BagLocksChanged, "after the goods of a stall changed");

        string Own(string text, string key, string fallback) =>
            ZyrUi.Plain(StallProtocol.Cut(text != "" ? text : GameTextFormat.Fill(ui.Text(key, fallback), [ownerName])));
    }

    void MakeOffline()
    {
        if (content.Find("GDR_BTN_TRADINGSTATE") is not { } state || content.Find("GDR_STALL_STALLTITLE") is not { } title)
            return;
        var (at, size) = (state.AnchoredPosition / Context.Scale, state.Size / Context.Scale);
        offline = PcLayoutBuilder.PictureButton(content.Root, "Offline", OfflineStall.ButtonPicture, OfflineStall.ButtonX(at.X), -at.Y, OfflineStall.ButtonWidth, size.Y, Context.Scale);
        var label = PcLayoutBuilder.AddText((UiRect)offline.Transform, ui.Text(OfflineStall.ButtonKey, OfflineStall.ButtonText), 0, 0, OfflineStall.ButtonWidth, size.Y,
            Alignment.MiddleCenter, state.Owner.GetBelow<PcText>(inactiveToo: true)?.Color ?? Vector4.One, Context.Scale);
        label.TakesTouches = false;
        offline.Clicked += () => Handlers.Run(GoOffline, "after a press on a stall's button");
        titleWidth = title.SizeDelta.X;
    }

    void ShowOffline()
    {
        if (offline == null || content.Find("GDR_STALL_STALLTITLE") is not { } title)
            return;
        var isShown = mine && Handlers.Ask(OfflineEnabled, false, "to allow a stall without its owner");
        offline.Owner.ActiveSelf = isShown;
        var shortWidth = OfflineStall.TitleWidth(title.AnchoredPosition.X / Context.Scale, titleWidth / Context.Scale,
            ((UiRect)offline.Transform).AnchoredPosition.X / Context.Scale);
        title.SizeDelta = title.SizeDelta with { X = isShown ? MathF.Round(shortWidth * Context.Scale) : titleWidth };
    }

    PcTextList List(PcWindow talk, string name, string scroll, Area place, int mostLines)
    {
        var list = talk.Find<PcTextList>(name) ??
            PcLayoutBuilder.AddTextList(talk.Root, name, place.X, place.Y, place.Width, place.Height, Context.Scale, Alignment.UpperLeft, ChatLineHeight);
        (list.LineHeight, list.MaxLines) = (ChatLineHeight, mostLines);
        talk.Scroll(scroll)?.Bind(list);
        return list;
    }

    static void OnClick(PcWindow window, string control, Action pressed) =>
        window.Use(control, () => Handlers.Run(pressed, $"after a press on {control}"));

    /// <summary>Where one of the goods lies.</summary>
    sealed class Place
    {
        readonly ZyrStallWindow owner;
        readonly PcWindow layout;

        public Place(ZyrStallWindow owner, UiRect display, byte slot)
        {
            this.owner = owner;
            var (scale, x, y) = (owner.Context.Scale, Inset + slot % 2 * PitchX, Inset + slot / 2 * PitchY);
            var rect = PcLayoutBuilder.Place(display, $"CIFStallSlot {slot}", x, y, SlotW, SlotH, scale);
            EmptyAt = Ground("Background", EmptyPicture);
            FullAt = Ground("Background good", FullPicture);
            // The whole board can be tapped, not its picture alone.
            PageKit.Tap(rect, () => owner.Tapped(slot));
            layout = owner.ui.Inner(rect, "ifstallslot.txt");
            Slot = new(layout.Find("GDR_STALLSLOT_ICON") ?? PcLayoutBuilder.Place(layout.Root, "GDR_STALLSLOT_ICON", 3, 3, 32, 32, scale),
                slot, null, scale, tapped => owner.Tapped(tapped.Slot)) { BadgeLock = AlchemyData.BadgeLock };
            OnClick(layout, "GDR_STALLSLOT_MODIFY", () => owner.AskPrice(slot));

            PcDrawnRows.Placed Ground(string name, string path)
            {
                var picture = PcLayoutBuilder.Place(rect, name, 0, 0, SlotW, SlotH, scale);
                picture.Owner.Add<Picture>(ground => (ground.Texture, ground.TakesTouches) = (ZyrUiTextures.Get(path), false));
                return new(picture, 0, 0, SlotW, SlotH, path, x, y);
            }
        }

        public PcSlot Slot { get; }
        public PcDrawnRows.Placed EmptyAt { get; }
        public PcDrawnRows.Placed FullAt { get; }

        public void Show(StallGood? good, bool canChange)
        {
            var ui = owner.ui;
            EmptyAt.Rt.Owner.ActiveSelf = good == null;
            FullAt.Rt.Owner.ActiveSelf = good != null;
            Slot.ResetBadgeLock();
            Slot.Set(good?.OnOffer, TradeUi.ShowsCount(good?.Item));
            Write("GDR_STALLSLOT_NAME", good == null ? "" : ui.ItemName(good.Item), good is { Item.Ref: null } ? 0xFFFF4A4A : uint.MaxValue);
            Write("GDR_STALLSLOT_AMOUNT", good == null ? "" : string.Create(CultureInfo.InvariantCulture, $"{good.Count} {ui.Text("UIIT_STT_UNIT", "Unit")}"), null);
            Write("GDR_STALLSLOT_PRICE", good == null ? "" : ui.Gold(good.Price), GoldText.Color(good?.Price ?? 0));
            if (layout.Button("GDR_STALLSLOT_MODIFY") is { } modify)
                (modify.Owner.ActiveSelf, modify.Interactable) = (good != null, canChange);
        }

        void Write(string control, string text, uint? color)
        {
            if (layout.Text(control) is not { } label)
                return;
            label.Text = ZyrUi.Plain(text);
            if (color is { } argb)
                label.Color = HudKit.Argb(argb);
        }
    }
}
