using ZyrMobile.Stage.Game.Alchemy;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The alchemy window: three tabs that turn items into others, one that makes equipment stronger, and a page for sockets.
/// What happens on them is in the flows; the window draws them and hands on what the player does.
/// </summary>
sealed partial class ZyrAlchemyWindow(WindowContext context, ZyrAlchemyFeature feature, TradeUi ui) : GameWindow(context)
{
    public const string File = "nifenchantwnd.2dt";

    const int Manufacture = 2, Strengthen = 3, TabCount = 4;

    // Numbers of controls in the layout.
    const int SocketButton = 3, AlchemyButton = 4, AlchemyPage = 5, SocketPage = 72, ActionButton = 22, FewPage = 12, ManyPage = 28;
    const string TitleKey = "UIIT_CTL_ALCHEMYBOX", TabPicture = @"interface\alchemy\alcm_tabbutton";

    static readonly int[] tabIds = [9, 10, 7, 8], fewIds = [17, 26, 27, 28, 29], manyIds = [70, 66, 67, 68, 65, 62, 63, 64, 69];

    static int tab = Strengthen; // the next window goes on there, in another world, too

    readonly AlchemyConfirmBox confirm = new(context);
    readonly UiRect?[] tabs = new UiRect?[TabCount];
    UiRect? alchemy;
    AlchemySlotPage? few, many;
    AlchemySocketPage? sockets;
    AlchemyEffect? effect;
    Button? action;
    PcCheck? repeat;
    PcText? repeatLabel;
    TradeTooltip tooltip = null!;
    string titleKey = TitleKey;
    bool socketsShown, manufactured;

    public bool TakesItems => !PlayerAsked && (socketsShown ? !feature.Sockets.Working : tab == Strengthen ? feature.Reinforce is { Working: false, ResultShown: false } : !feature.Tabs.Working);

    protected override string CannotShow => $@"The alchemy window cannot be shown: res_ui\{File} is missing";

    AlchemySlotPage? SlotPage => tab < Manufacture ? many : few;
    bool PlayerAsked => confirm.IsOpen || feature.Reinforce.Asking || feature.Tabs.ConfirmOpen;

    /// <summary>Once a frame.</summary>
    public void Tick(float deltaTime)
    {
        if (!Stands)
            return;
        if (socketsShown)
        {
            feature.Sockets.Tick(deltaTime);
            sockets?.DrawMotion();
        }
        else if (tab == Strengthen)
        {
            var flow = feature.Reinforce;
            flow.Tick(deltaTime);
            few?.ShowGauge(flow.Gauge);
            effect?.Show(flow.EffectSheet, flow.EffectFrame, few?.RectOf(ReinforceRules.EquipmentSlot));
        }
        else
        {
            var flow = feature.Tabs;
            flow.Tick(deltaTime);
            RepeatManufacture();
            SlotPage?.ShowGauge(flow.Gauge);
            effect?.Show(flow.EffectSheet, flow.EffectFrame, SlotPage?.RectOf(flow.EffectSlot));
        }
    }

    /// <summary>The server has answered a tab; the answer reaches only who still looks at it.</summary>
    public void OnTabAnswer(AlchemyTabAnswer answer)
    {
        if (!Stands || tab == Strengthen || socketsShown)
            return;
        manufactured |= answer is { Kind: AlchemyTabAnswerKind.Success, Value: 1 };
        feature.Tabs.OnAnswer(answer);
    }

    public void OnFuseAnswer(AlchemyAnswer answer, bool stones)
    {
        if (!Stands || tab != Strengthen || socketsShown)
            return;
        feature.Reinforce.OnAnswer(answer, stones);
        // Where materials stay, the button that was to stop this try begins the next one: not before he has seen what came of it.
        if (feature.Reinforce is { ButtonCancels: false, ButtonEnabled: true })
            Guard();
    }

    public void BagChanged()
    {
        if (!Stands)
            return;
        if (socketsShown)
            feature.Sockets.BagChanged();
        else if (tab == Strengthen)
            feature.Reinforce.BagChanged();
        else
            feature.Tabs.BagChanged();
    }

    public override void Dispose()
    {
        base.Dispose();
        confirm.Dispose();
        effect?.Dispose();
        sockets?.Dispose();
    }

    protected override PcWindow Build() => CommunityUi.Build(Context, File, TitleKey, "Alchemy");

    protected override void Built(PcWindow window)
    {
        window.Root.Owner.Name = "Alchemy";
        if (BrenxLookOptions.OldAlchemyWindow && window["Close"] is { } close && ZyrUiTextures.Get(BrenxLookOptions.AlchemyCloseButton) != null)
        {
            AlchemyUi.SetButtonPicture(close.Owner.Get<Button>(), BrenxLookOptions.AlchemyCloseButton);
            close.AnchoredPosition -= new Vector2(0, MathF.Round(BrenxLookOptions.AlchemyCloseDown * Context.Scale));
        }
        tooltip = new(window.Root, Context.Scale) { ClosesOnTouchAway = true };
        Connect(AlchemyUi.Child(window.Root, SocketButton), AlchemyTips.SocketSideButton, () => ShowSockets(true));
        Connect(AlchemyUi.Child(window.Root, AlchemyButton), AlchemyTips.AlchemySideButton, () => ShowSockets(false));
        if (AlchemyUi.Child(window.Root, SocketPage) is { } socketPage)
            sockets = new(socketPage, feature.Sockets, Context, feature.Rules);
        alchemy = AlchemyUi.Child(window.Root, AlchemyPage) ?? throw new FormatException($"{File} has no alchemy page");
        for (var i = 0; i < TabCount; i++)
        {
            var at = i;
            tabs[i] = AlchemyUi.Child(alchemy, tabIds[i]);
            Connect(tabs[i], AlchemyTips.TabKey(i)!, () => OpenTab(at));
        }
        if (AlchemyUi.Child(alchemy, FewPage) is { } fewPage)
            few = new(fewPage, fewIds, Context.Scale, TapSlot, (slot, i) => Explain(slot, () => TipOf(i)));
        if (AlchemyUi.Child(alchemy, ManyPage) is { } manyPage)
            many = new(manyPage, manyIds, Context.Scale, TapSlot, (slot, i) => Explain(slot, () => TipOf(i)));
        // What pays for a job isn't put there by the player.
        many?.RectOf(0)?.Owner.ActiveSelf = false;
        action = Connect(AlchemyUi.Child(alchemy, ActionButton), null, () =>
        {
            if (tab == Strengthen)
                feature.Reinforce.Button();
            else
                feature.Tabs.Button();
        });
        AlchemyUi.GreyOut(action);
        AddRepeat(alchemy);
        effect = new(alchemy, Context.Scale, size: 96, columns: 4, rows: AlchemyTabFlow.EffectFrames / 4,
            (AlchemyTabFlow.SheetPrepare, true), (AlchemyTabFlow.SheetSuccess, true), (AlchemyTabFlow.SheetFail, false));
    }

    protected override void Opened()
    {
        few?.ResetBadgeLocks();
        many?.ResetBadgeLocks();
        sockets?.ResetBadgeLocks();
        repeat?.SetWithoutNotify(false);
        (socketsShown, titleKey) = (false, TitleKey);
        EnterTab(tab);
        feature.OnOpened(Window!.Root);
    }

    protected override void Closed()
    {
        confirm.Close();
        if (socketsShown)
            feature.Sockets.Leave();
        else
            LeaveTab();
        tooltip.Hide();
        effect?.Show(null, 0, null);
        feature.ShowInBag();
    }
}
