using ZyrMobile.Stage.Game.Alchemy;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Tabs and pages: what shows, and what explains it.
sealed partial class ZyrAlchemyWindow
{
    static readonly Vector4 actionColor = new(1, 245 / 255f, 218 / 255f, 1);

    (PcSlot Slot, ZyrItem Item, byte Plus)? explained;

    protected override void Redraw(PcWindow window)
    {
        alchemy!.Owner.ActiveSelf = !socketsShown;
        sockets?.IsShown = socketsShown;
        TradeUi.SetTitle(window.Root, Context.Say(titleKey, socketsShown ? "Socket" : "Alchemy"));
        if (socketsShown)
            sockets!.Draw();
        else
            DrawTab();
        feature.ShowInBag();
        // What was explained is no longer as it was, or gone.
        if (explained is { } told && (told.Slot.Item, told.Slot.Item?.Plus) != (told.Item, told.Plus))
            tooltip.Hide();
    }

    void DrawTab()
    {
        for (var i = 0; i < TabCount; i++)
        {
            CommunityUi.SetTab(tabs[i], $"{TabPicture}{i + 1}_off.ddj", on: i == tab);
            CommunityUi.Enable(AlchemyUi.Get<Button>(tabs[i]), !PlayerAsked);
        }
        many?.IsShown = tab < Manufacture;
        few?.IsShown = tab >= Manufacture;
        var repeats = tab == Manufacture && feature.Repeats;
        repeat?.Owner.ActiveSelf = repeats;
        repeatLabel?.Owner.ActiveSelf = repeats;
        if (tab == Strengthen)
            DrawReinforce();
        else
            DrawItems();
    }

    void DrawReinforce()
    {
        var flow = feature.Reinforce;
        for (var i = 0; i < fewIds.Length; i++)
        {
            var item = flow.Items.ElementAtOrDefault(i);
            few?.Show(i, item, isClosed: item == null && !flow.IsOpen(i));
        }
        if (flow.ButtonCancels)
            ShowAction("UIO_COMMON_CTL_CANCEL", "Cancel", flow.ButtonEnabled, countsSoon: true);
        else
            ShowAction("UIIT_CTL_ALCHEMYBOX_BUTTON_STRENGTHENING", "Strengthen", flow.ButtonEnabled);
        few?.ShowHelp(Context.Say("UIIT_STT_ALCHEMYBOX_HELP_STRENGTHENING4", ""));
    }

    void DrawItems()
    {
        var shown = feature.Tabs.Tab;
        for (var i = 0; i < shown.Slots.Length; i++)
            SlotPage?.Show(i, shown.Slots[i].Shown, shown.Slots[i].Shape == AlchemySlotShape.Closed);
        ShowAction(shown.ButtonKey, shown.ButtonKey, shown.ButtonEnabled && !PlayerAsked);
        var help = shown.Help;
        // A tablet's elements are named by keys.
        SlotPage?.ShowHelp(AlchemyProtocol.Format(Context.Say(help.Key, ""), [.. help.Args.Select(argument => argument is string key ? Context.Say(key, "") : argument)]));
    }

    /// <param name="countsSoon">The work has a short pause of its own, after which each click must stop it.</param>
    void ShowAction(string key, string fallback, bool isEnabled, bool countsSoon = false)
    {
        if (action == null)
            return;
        var (label, text) = (CommunityUi.ButtonLabel(action, Context.Scale), Context.Say(key, fallback));
        label.Color = actionColor;
        if (countsSoon)
            label.Text = text;
        else
            ZyrUi.SetLabel(action, text);
        action.Interactable = isEnabled;
    }

    void OpenTab(int wanted)
    {
        if (wanted == tab || PlayerAsked)
            return;
        LeaveTab();
        EnterTab(wanted);
    }

    void EnterTab(int wanted)
    {
        tab = wanted;
        tooltip.Hide();
        if (tab == Strengthen)
            feature.Reinforce.Enter();
        else
            feature.Tabs.Enter(tab);
        Changed();
    }

    void LeaveTab()
    {
        manufactured = false;
        if (tab == Strengthen)
            feature.Reinforce.Leave();
        else
            feature.Tabs.Leave();
    }

    void ShowSockets(bool show)
    {
        if (show == socketsShown || sockets == null)
            return;
        confirm.Close();
        tooltip.Hide();
        (socketsShown, titleKey) = (show, show ? "UIIT_CTL_SOCKET_TAP_TITLE" : "UIIT_CTL_WK_ALCHEMY");
        if (show)
        {
            LeaveTab();
            feature.Sockets.Show();
        }
        else
        {
            feature.Sockets.Leave();
            EnterTab(tab);
        }
        Changed();
    }

    void TapSlot(int slot)
    {
        tooltip.Hide();
        var item = tab == Strengthen ? feature.Reinforce.Items.ElementAtOrDefault(slot) : feature.Tabs.Tab.Slots[slot].Item;
        if (item == null)
            ControlTip.Toggle(SlotPage!.RectOf(slot), Context.Text(TipOf(slot) ?? ""), Context.Scale, TooltipWidth.ItemWrapPx);
        else if (tab == Strengthen)
            feature.Reinforce.TakeOut(slot);
        else
            feature.Tabs.TakeOut(slot);
    }

    string? TipOf(int slot) =>
        tab == Strengthen ? AlchemyTips.StrengtheningSlot(slot, feature.Reinforce.IsOpen(slot))
        : slot < feature.Tabs.Tab.Slots.Length ? feature.Tabs.Tab.Slots[slot].TipKey : null;

    /// <summary>Explains what lies in a slot, or what the empty slot is for. Whoever held the slot reads on after he lets go.</summary>
    void Explain(PcSlot slot, Func<string?> emptyKey)
    {
        var stays = false;
        var hold = ControlHold.On(slot.Rect.Owner, Show, Hide)!;
        (hold.By, hold.BlockClick) = (ControlHold.Trigger.HoldOrRest, true);

        bool Show()
        {
            stays = slot.Rect.Owner.Get<ControlHold>()!.IsHeld;
            if (slot.Item is not { Ref: not null } item)
                return emptyKey() is { } key && (stays
                    ? ControlTip.Toggle(slot.Rect, Context.Text(key), Context.Scale, TooltipWidth.ItemWrapPx)
                    : ControlTip.Show(slot.Rect, Context.Text(key), Context.Scale, TooltipWidth.ItemWrapPx));
            tooltip.Show(slot.Rect, ui.TooltipText(item));
            explained = (slot, item, item.Plus);
            return true;
        }

        void Hide()
        {
            if (stays)
                return;
            explained = null;
            tooltip.Hide();
            if (ControlTip.Control == slot.Rect)
                ControlTip.Hide();
        }
    }

    void AddRepeat(UiRect page)
    {
        repeat = PcLayoutBuilder.AddCheck(page, Context.Layouts, "Auto #9301", 62, 306, Context.Scale);
        repeatLabel = PcLayoutBuilder.AddText(page, AlchemySettings.AutoText, 82, 305, 40, 16, Alignment.MiddleLeft, Vector4.One, Context.Scale);
    }

    /// <summary>Goes on by itself as long as there is enough of everything.</summary>
    void RepeatManufacture()
    {
        var flow = feature.Tabs;
        if (!manufactured || flow.Working)
            return;
        manufactured = false;
        if (tab == Manufacture && repeat is { On: true } && feature.Repeats && flow.Tab.ButtonEnabled)
            flow.Button();
    }

    Button? Connect(UiRect? control, string? tip, Action pressed)
    {
        if (AlchemyUi.Get<Button>(control) is not { } button)
            return null;
        button.Clicked += pressed;
        ControlTip.On(control, () => Context.Text(tip ?? (tab == Strengthen ? AlchemyTips.StrengtheningButton : feature.Tabs.Tab.ButtonTipKey)), Context.Scale, blockClick: true);
        return button;
    }
}
