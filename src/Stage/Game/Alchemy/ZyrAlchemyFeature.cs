using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Makes items better, takes them apart and makes new ones. It knows the server's answers, whether its window is open or not.</summary>
/// <param name="settings">Sound the player's alert once all is worked up.</param>
public sealed partial class ZyrAlchemyFeature(Func<ZyrGameSettingsFeature?>? settings = null) : WorldFeature
{
    /// <summary>The menu entry that opens the window.</summary>
    public const string MenuId = "#114";

    const uint White = uint.MaxValue;

    const long RenewAheadMs = 300_000;

    readonly AlchemySecret secret = new();
    readonly AwaitedAnswer socketAnswer = new(patience: 10);
    ZyrAlchemyWindow? window;

    /// <summary>True while something else is going on in which no items may change.</summary>
    public bool WindowOpen => window is { IsOpen: true };

    /// <summary>The window is open, and nothing runs or is asked in it.</summary>
    public bool TakesItems => WindowOpen && window!.TakesItems;

    internal ReinforceRules.Context Rules { get; } = new();
    internal ReinforceFlow Reinforce { get; private set; } = null!;
    internal AlchemyTabFlow Tabs { get; private set; } = null!;
    internal AlchemySocketFlow Sockets { get; private set; } = null!;

    /// <summary>The server lets tablets be used up by themselves.</summary>
    internal bool Repeats => IsOn(AlchemySettings.AutoManufactureTablets);

    static long NowMs => (long)(Clock.Real * 1000);

    public void Toggle()
    {
        if (WindowOpen)
        {
            window!.Close();
            return;
        }
        if (World.InterfaceHidden || World.IsHeld(Holds.Actions) || World.HudRoot == null)
            return;
        window ??= MakeWindow();
        window?.Open();
    }

    public bool EscClose() => window?.CloseIfOpen() ?? false;

    public override void Tick(float deltaTime)
    {
        // A new value is there before the old one ends: a request can't wait for it.
        if (window is { Stands: true } && secret.Have && secret.Stale(NowMs + RenewAheadMs))
            AskSecret(force: false);
        if (socketAnswer.IsOverdue)
        {
            socketAnswer.Answered();
            Sockets.GiveUp();
        }
        window?.Tick(deltaTime);
    }

    internal void OnOpened(UiRect root)
    {
        Reinforce.GaugeSeconds = AlchemySettings.FuseSeconds(World.ClientSettings, AlchemyGaugeTime.FuseSeconds);
        secret.Drop();
        AskSecret(force: true);
        World.MainPopup?.OpenBeside(root, fresh: true);
    }

    /// <summary>The bag shows which of its items the window holds.</summary>
    internal void ShowInBag() => World.MainPopup?.Refresh();

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.Alchemy, EscClose));
        Keep(World.Hold(HeldBy.Alchemy, () => WindowOpen));
        Listen(() => World.AlchemyOpen = () => WindowOpen, () => World.AlchemyOpen = null);
        Rules.Params = id => World.Data?.ItemExtras?.Params.Get(id);
        Rules.OptionGroups = name => World.Data?.ItemExtras?.Groups.Get(name);
        Rules.OptionName = static id => TradeUi.TooltipData.Options.Get(id)?.Name;
        On(AlchemyProtocol.ElixirResponse, packet => OnFused(packet, stones: false));
        On(AlchemyProtocol.StoneResponse, packet => OnFused(packet, stones: true));
        On(AlchemyProtocol.DecompResponse, packet => OnTabAnswer(AlchemyProtocol.ReadDecompAnswer(packet)));
        On(AlchemyProtocol.DecompProgress, packet => OnTabAnswer(AlchemyProtocol.ReadDecompAnswer(packet)));
        On(AlchemyProtocol.DismantleResponse, packet => OnTabAnswer(AlchemyProtocol.ReadDismantleAnswer(packet)));
        On(SocketProtocol.Response, OnSocketAnswer);
        On(AlchemySign.SecretAnswerOpcode, packet => secret.Take(packet, NowMs));
        Observe(AlchemyProtocol.ItemUpdateOpcode, OnItemUpdate);
        Observe(PkRules.State, OnState);
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
        if (World.Inventory is { } bag)
            Listen(() => bag.Changed += OnBagChanged, () => bag.Changed -= OnBagChanged);
        Action open = Toggle;
        Listen(() => World.RegisterMenu(MenuId, open), () => World.UnregisterMenu(MenuId, open));
    }

    protected override void Detached()
    {
        World.MainPopup?.RemovePartner(window);
        window?.Dispose();
        window = null;
        secret.Drop();
    }
}
