using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>An exchange with another player, from the question to its end.</summary>
public sealed class ExchangeFeature : WorldFeature
{
    readonly GameData data;
    readonly WorldLine line;
    readonly WorldPeople people;
    readonly Targeting targeting;
    readonly Myself my;
    readonly WorldModels models;
    readonly ZyrInviteBox invitations;
    readonly ZyrMainPopup bag;

    readonly AwaitedAnswer end = new();

    public ExchangeFeature(GameData data, WorldLine line, WorldPeople people, Targeting targeting, Myself my, WorldModels models,
        WindowContext windows, IMessageBox questions, ZyrInviteBox invitations, ZyrMainPopup bag)
    {
        (this.data, this.line, this.people, this.targeting, this.my, this.models) = (data, line, people, targeting, my, models);
        (this.invitations, this.bag) = (invitations, bag);
        Window = new(windows, models.MyOffer, models.PartnersOffer, models.Inventory, text => World.Notice(text))
        {
            Questions = questions,
            Notify = (kind, text) => World.Notify(kind, text),
            ServerMessage = (type, code) => World.ServerMessage(type, code),
            MyName = () => my.Character.Name,
            MyGuild = () => models.Guild is { Exists: true } guild ? guild.Name : null,
            MyJobState = () => my.JobState,
            OverInventory = bag.OverBag,
            IsFriend = name => World.IsFriend?.Invoke(name) == true,
            IsAlly = (name, guild) => models.Guild is { Exists: true } mine &&
                (mine.Members.Exists(member => member.Name == name) || !string.IsNullOrEmpty(guild) && mine.Union.Exists(other => other.Name == guild)),
        };
        Window.BagLocksChanged += bag.Refresh;
        Window.SetModels(entity => ZyrActors.BuildCharacter(data, entity));
    }

    public ZyrExchangeWindow Window { get; }

    /// <summary>Something has left the bag with it: place and item.</summary>
    public event Action<byte, uint>? GivenAway;

    public override void Tick(float deltaTime)
    {
        if (!end.IsOverdue)
            return;
        // Should it come to an end after all, both offers are still known.
        end.Answered();
        Window.Close();
    }

    protected override void Attached()
    {
        Keep(World.LockSlots(Window.LocksBagSlot));
        bag.ExchangeDrop = Window.DropFromBag;
        bag.EquipLocked = () => Window.IsOpen;
        On(ExchangeProtocol.Started, packet => Begin(packet.ReadUInt32()));
        On(ExchangeProtocol.ItemList, packet =>
        {
            ExchangeProtocol.ReadItemList(packet, data, my.UniqueId, models.MyOffer, models.PartnersOffer);
            Window.Refresh();
        });
        On(ExchangeProtocol.PartnerChanged, packet =>
        {
            ExchangeProtocol.ReadPartnerChange(packet, data, models.PartnersOffer);
            Window.Refresh();
        });
        On(ExchangeProtocol.PartnerConfirmed, _ => Window.PartnerConfirmed());
        On(ExchangeProtocol.Completed, _ => OnCompleted());
        On(ExchangeProtocol.Cancelled, OnCancelled);
        On(ExchangeProtocol.ConfirmResponse, packet => Window.ConfirmAnswered(ExchangeProtocol.ReadAnswer(packet, out var error), error));
        On(ExchangeProtocol.AcceptResponse, packet => Window.AcceptAnswered(ExchangeProtocol.ReadAnswer(packet, out var error), error));
        On(ExchangeProtocol.RequestResponse, packet =>
        {
            if (IsDone(packet))
                Begin(ExchangeProtocol.ReadRequestPartner(packet));
        });
        On(ExchangeProtocol.CancelResponse, packet =>
        {
            if (IsDone(packet))
                End();
        });
        On(SimpleQuestionProtocol.Opcode, packet => OnQuestion(ServerQuestion.Read(packet)));
        Keep(World.OnAction(ActionProtocol.Exchange, AskTarget));
        Keep(World.Hold(HeldBy.Exchange, () => Window.IsOpen));
        // The trade goes on while the interface is hidden.
        Keep(World.Hold(Holds.UseByItself | Holds.Bot, () => Window.Stands));
        Keep(World.OnEscape(EscapeOrder.Exchange, Window.CloseIfOpen));
        Listen(() => World.RequestSent += OnSent, () => World.RequestSent -= OnSent);
        Listen(() => World.TeleportStarted += End, () => World.TeleportStarted -= End);
    }

    protected override void Detached()
    {
        End();
        (bag.ExchangeDrop, bag.EquipLocked) = (null, null);
    }

    /// <summary>Asks the selected player for an exchange, if nothing is in the way.</summary>
    public void AskTarget()
    {
        var check = ExchangeProtocol.CheckAsk(World.AlchemyOpen?.Invoke() == true, World.ModeChanging?.Invoke() == true,
            Window.IsOpen, World.NpcWindow is { IsOpen: true }, targeting.OtherPlayer != null);
        switch (check)
        {
            case ExchangeProtocol.AskCheck.AlchemyOpen:
                World.ServerMessage(ServerMessages.Reinforce, ExchangeProtocol.ErrorAlchemyOpen);
                break;
            case ExchangeProtocol.AskCheck.TradeBlocked:
                World.ServerMessage(ServerMessages.Item, ExchangeProtocol.ErrorTradeBlocked);
                break;
            case ExchangeProtocol.AskCheck.Send when targeting.OtherPlayer is { } partner:
                var asking = World.Text("UIIT_MSG_DEAL_ASKING", "Applying for a trade to [%s].")!;
                if (World.Ask(ExchangeProtocol.Ask(partner.UniqueId)))
                    World.SystemLine(GameTextFormat.Fill(asking, [partner.DisplayName]), SystemLineKind.Game);
                break;
        }
    }

    /// <summary>Another player asks for an exchange. Other features answer what else players ask each other.</summary>
    void OnQuestion(ServerQuestion question)
    {
        const byte exchange = 1;

        if (question.Type != exchange)
        {
            if (!IsFeatures(question.Type))
                ZyrErrorLog.Refusal("question from " + people.Find(question.FromUid)?.DisplayName, question.Type);
        }
        else if (!ZyrOptions.Get(OptionSet.GameIndex.ExchangeRequest))
            line.Send(SimpleQuestionProtocol.Answer(false));
        else if (people.Find(question.FromUid) is { Kind: SpawnKind.Player } asker)
            invitations.AskTrade(asker.DisplayName, yes =>
            {
                // The exchange comes over what he types: Escape ends that, not a letter that he doesn't see.
                if (yes)
                    UiInput.Select(null);
                line.Send(SimpleQuestionProtocol.Answer(yes));
            });
    }

    // Party, a new life, guild and union, a quest's other world, academy and guild war.
    static bool IsFeatures(byte question) => question is 2 or 3 or 5 or 6 or 7 or 9 or 10 or ResurrectProtocol.QuestionSkill or ResurrectProtocol.QuestionMutation;

    void Begin(uint partnerUid)
    {
        ClearOffers();
        var partner = people.Find(partnerUid);
        // Never the picture of somebody else who asked before.
        Window.SetPartner(partner, my.Figure);
        var fresh = !Window.IsOpen;
        Window.Open(partner?.DisplayName ?? "a player", partner?.GuildName, partner?.JobState ?? JobSuitRules.None);
        World.MainPopup?.OpenBeside(Window.Root, fresh);
    }

    void OnCompleted()
    {
        foreach (var (slot, item) in ExchangeProtocol.Complete(models.Inventory, models.MyOffer, models.PartnersOffer))
            GivenAway?.Invoke(slot, item);
        Window.Completed();
        End();
    }

    void OnCancelled(Packet packet)
    {
        if (Window.Stands)
            line.Send(ExchangeProtocol.Cancel());
        invitations.Close(ZyrInviteBox.KindParty);
        invitations.Close(ZyrInviteBox.KindTrade);
        Window.Cancelled(ExchangeProtocol.ReadCancelled(packet));
        End();
    }

    bool IsDone(Packet packet)
    {
        var result = ExchangeProtocol.ReadAnswer(packet, out var error);
        if (result == ExchangeProtocol.Refused)
            World.ServerMessage(ServerMessages.Item, error);
        return result == ExchangeProtocol.Done;
    }

    void OnSent(ushort request)
    {
        if (request == ExchangeProtocol.CancelRequest)
            end.Asked();
    }

    void End()
    {
        ClearOffers();
        Window.Close();
    }

    void ClearOffers()
    {
        end.Answered();
        models.MyOffer.Clear();
        models.PartnersOffer.Clear();
    }
}

public sealed partial class ZyrInviteBox
{
    public void AskTrade(string? name, Action<bool>? answer)
    {
        if (!Prepare(KindTrade, 308, 148))
            return;
        Say(Line1, $"[{ZyrUi.Plain(name)}]");
        Say(Line2, texts.Of("UIIT_MSG_DEAL_ASK", "Applied for the exchange. Will you accept it?"));
        Show(answer);
    }
}
