using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Alchemy;
using ZyrMobile.Stage.Game.Trade;

namespace ZyrMobile.Stage.Game;

// The window and its flows, with all that they ask the world for.
public sealed partial class ZyrAlchemyFeature
{
    ZyrAlchemyWindow? MakeWindow()
    {
        if (World is not { Inventory: { } bag, Data: { } data } || World.Windows() is not { } context)
            return null;
        Reinforce = MakeReinforce(bag);
        Tabs = MakeTabs(bag, data);
        Sockets = MakeSockets(bag, data);
        var ui = new TradeUi(World.HudRoot, data, World.Ui, key => World.Text(key, ""), World.HudScale) { MyLevel = () => World.Me?.Level ?? int.MaxValue, Equipped = slot => World.Inventory?.Get(slot) };
        var made = new ZyrAlchemyWindow(context, this, ui);
        (Reinforce.Changed, Tabs.Changed, Sockets.Changed) = (made.Changed, made.Changed, made.Changed);
        (Reinforce.AskAdvanced, Tabs.AskDismantle) = (made.AskAdvanced, made.AskDismantle);
        World.MainPopup?.AddPartner(made);
        return made;
    }

    ReinforceFlow MakeReinforce(Inventory bag) => new(bag, static () => Clock.Real)
    {
        Rules = Rules,
        Send = Send,
        Sound = PlaySound,
        Line = Tell,
        MayStart = MayStart,
        KeepMaterials = () => IsOn(AlchemySettings.KeepElixirAndPowder),
        Pressed = () =>
        {
            if (secret.Stale(NowMs))
                AskSecret(force: false);
        },
        AskImmortal = (item, plus, answer) =>
        {
            if (IsOn(AlchemySettings.ShowConfirmationBox))
                World.AskSimple(null, AlchemySettings.ConfirmLines(World.Data?.DisplayName(item.Ref), plus, key => World.Text(key, "")).Select(static line => ((string?)line, White)), answer);
            else
                answer(true);
        },
    };

    AlchemyTabFlow MakeTabs(Inventory bag, GameData data) => new(new()
    {
        Bag = bag,
        Price = id => data.ItemExtras?.Prices.TryGet(id, out var row) == true ? row.Price : 0,
        Params = Rules.Params,
        ByCodeName = data.ObjectByCodeName,
    }, current: 0)
    {
        Send = Send, Sound = PlaySound, Line = Tell, MayStart = MayStart, Finished = () => settings?.Invoke()?.AlchemyDone(),
    };

    AlchemySocketFlow MakeSockets(Inventory bag, GameData data) => new(bag, data)
    {
        Send = packet =>
        {
            socketAnswer.Asked();
            Send(packet);
        },
        Sound = PlaySound,
        Line = World.Notice,
        GameLine = text => World.SystemLine(text, SystemLineKind.Game),
        Refused = TellSocketRefusal,
        Ask = World.Ask,
        Text = Text,
        MinimumDegree = () => BrenxSwitches.SocketMinimumDegree(World.ClientSettings),
        SkillLevel = id => data.Skills?.Get(id)?.Level ?? 0,
        SkillGone = skill =>
        {
            // He may have learned it, too.
            if (World.Me?.Skills.Contains(skill) != true)
                World.MainPopup?.ForgetSkills([skill]);
        },
        Params = Rules.Params,
        SocketCount = id => data.ItemExtras?.Params.SocketCount(id) ?? 0,
        CursorMode = static () => ZyrCursor.Current?.Mode ?? ZyrCursor.Off,
        SetCursor = static id => ZyrCursor.Current?.SetMode(id),
    };

    void Send(Packet packet) => World.Send(packet.Opcode == AlchemyProtocol.ElixirRequest && IsOn(AlchemySettings.PreventTools) ? secret.Sign(packet) : packet);

    void AskSecret(bool force)
    {
        if (IsOn(AlchemySettings.PreventTools) && secret.MayAsk(NowMs, force))
            World.Send(AlchemySign.SecretRequest());
    }

    void Tell(string key) => World.Notice(Text(key));
    void PlaySound(string handle) => AlchemyUi.PlaySound(World.Data, handle);
    bool MayStart() => World.Player is not { Dead: true };
    bool IsOn(string setting) => AlchemySettings.IsOn(World.ClientSettings, setting);

    void CloseWindow() => window?.Close();
    void OnBagChanged() => window?.BagChanged();

    void OnTeleported()
    {
        CloseWindow();
        if (window != null)
            Reinforce.Teleported();
    }
}
