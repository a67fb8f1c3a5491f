using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// My stall, exchanges, and what other players ask me.
public sealed partial class ZyrWorld
{
    const ushort WhileModeChanges = 0x1834, ExchangeDuringAlchemy = 0x5419;

    const byte TradeLine = 5;
    const int StallTitleLength = 40;

    /// <summary>My own stall is open.</summary>
    bool selling;
    /// <summary>
    /// The trimmed name waits here between NameStall's request and ShowMyStall, because ShowMyStall
    /// takes the title from here and not from the answer.
    /// </summary>
    string? pendingStallTitle;

    void TradeFromMenu()
    {
        if (MenuPlayer != null)
            TradeWithTarget();
    }

    void TradeWithTarget()
    {
        // CheckAsk decides from what is open and whether a player is chosen. Results without a
        // case below end silently.
        var check = ExchangeProtocol.CheckAsk(Feature<ZyrAlchemyFeature>() is { WindowOpen: true }, pages is { ModeChanging: true },
            exchangeWindow is { IsOpen: true }, services.NpcWindow is { IsOpen: true }, MenuPlayer != null);
        switch (check)
        {
            case ExchangeProtocol.AskCheck.AlchemyOpen:
                services.ServerMessage(ServerMessages.Reinforce, ExchangeDuringAlchemy);
                break;
            case ExchangeProtocol.AskCheck.TradeBlocked:
                services.ServerMessage(ServerMessages.Item, WhileModeChanges);
                break;
            case ExchangeProtocol.AskCheck.Send when MenuPlayer is { } partner:
                var asking = services.Text("UIIT_MSG_DEAL_ASKING", "Applying for a trade to [%s].");
                services.SystemLine(GameTextFormat.Fill(asking, [partner.DisplayName]), TradeLine);
                Send(ExchangeProtocol.Ask(partner.UniqueId));
                break;
        }
    }

    void StallButton() => PerformAction(ActionProtocol.Stall);

    /// <param name="avatarAnswer">Whether the avatar shall be the stall; null before that was asked.</param>
    void OpenMyStall(bool? avatarAnswer = null)
    {
        if (!player.Lives())
            return;
        if (selling)
        {
            // A stall that runs already is not asked for again; only its closed window is brought
            // back.
            if (stallWindow is { IsOpen: false } mine)
                mine.Open(mine: true, me.Name);
            return;
        }
        // When the question is put, this call ends and the answer calls the method again with true
        // or false, which skips this step. Without pages, or when nothing is asked, it goes on
        // with null.
        if (avatarAnswer == null && pages?.AskAvatarStall(answer => OpenMyStall(answer), KeptByF12) == true)
            return;
        var inJob = JobSuitRules.InJob(myJobState);
        if (avatarAnswer == true && !inJob)
            pages?.SendAvatarStallUse();
        // A mode change locks the stall only while avatarAnswer is null; after an answer it no
        // longer counts.
        var step = ActionProtocol.StallCheck(boothBuff: false, inJob, Feature<ZyrAlchemyFeature>() is { WindowOpen: true },
            itemsLocked: avatarAnswer == null && pages is { ModeChanging: true }, StallShown());
        // The job suit notice comes even when KeptByF12 holds; the other steps don't.
        if (step == StallStep.JobSuit)
            Notice(GameText(ActionProtocol.StallJobSuitKey));
        else if (!KeptByF12)
            BeginStall(step);
    }

    void BeginStall(StallStep step)
    {
        switch (step)
        {
            case StallStep.AskName:
                var title = services.Text("UIIT_STT_STALL_DEFAULT_TITLE", "[%s]'s stall.");
                messageBox?.AskText(GameText("UIIT_STT_INSERT_STALL_NAME") ?? "", GameTextFormat.Fill(title, [me.Name]), null, NameStall,
                    StallTitleLength, numeric: false);
                break;
            case StallStep.Alchemy:
                Notice(GameText(ActionProtocol.StallAlchemyKey));
                break;
            case StallStep.Locked:
                services.ServerMessage(ServerMessages.Item, WhileModeChanges);
                break;
        }
    }

    void NameStall(string? title)
    {
        // A null or blank name ends the attempt before the stall is asked for. Otherwise the ends
        // are trimmed, so " Ore " becomes "Ore".
        if (string.IsNullOrWhiteSpace(title))
            return;
        pendingStallTitle = title.Trim();
        // Online the stall appears with OpenResponse. Offline no answer will come, so it is shown
        // directly.
        if (agent != null)
            Send(StallProtocol.Open(pendingStallTitle));
        else
            ShowMyStall();
    }

    void ShowMyStall()
    {
        selling = true;
        // Emptied before title and owner are set, so nothing of a stall visited earlier is left in
        // mine.
        stall.Clear();
        (stall.Title, stall.OwnerUid) = (pendingStallTitle ?? "", me.UniqueId);
        player?.SetStall(stall.Title, StallBooth(player, 0));
        stallWindow?.Open(mine: true, me.Name);
    }

    /// <summary>The model of somebody's stall.</summary>
    /// <param name="decoration">An item that gives it another look; 0 for none.</param>
    string StallBooth(ZyrEntity? seller, uint decoration)
    {
        const int european = 1;

        // Leading backslashes are cut before the prefix goes on: \item\a.bsr becomes
        // res\item\a.bsr. An unknown item or an empty path falls through to the choice by race.
        if (decoration != 0 && data.GetObject(decoration)?.ModelPath is { Length: > 0 } path)
            return @"res\" + path.TrimStart('\\');
        // Any other race, and a missing seller, gets the second model.
        return seller != null && RaceOf(seller.RefObjId) == european
            ? @"res\item\europe\item\euro_streetstall01.bsr"
            : @"res\item\china\item\cj_store.bsr";
    }

    /// <summary>What I bought in a stall lies in my bag now.</summary>
    void OnStallBought(byte slot)
    {
        // The good is taken through the window if there is one, else looked up in the stall.
        // Without a good, a bag or a free slot the bag stays as it is.
        if ((stallWindow == null ? stall.Get(slot) : stallWindow.TakeBought(slot)) is not { } good || services.Inventory is not { FirstFreeBagSlot: { } free } bag)
            return;
        // The count is set on a copy, so the stall's item keeps its own stack.
        var item = good.Item.Copy();
        item.Stack = good.Count;
        bag.Slots[free] = item;
        bag.NotifyChanged();
    }

    void EndStall()
    {
        // Ends a visit as well as my own stall, so the sign is taken off me only while selling,
        // which must be read before it is reset.
        if (selling)
            player?.SetStall(null, null);
        selling = false;
        stall.Clear();
        stallWindow?.Close();
    }

    void StartExchange(uint partnerUid)
    {
        // Emptied before the window is looked for, so old offers go even when there is none.
        myOffer.Clear();
        partnersOffer.Clear();
        var partner = Find(partnerUid);
        if (exchangeWindow is not { } window)
            return;
        // Never the picture of somebody else who asked before.
        window.SetPartner(partner, player);
        // Has to be read before Open, after which the window would count as open anyway.
        var fresh = !window.IsOpen;
        window.Open(partner?.DisplayName ?? "a player", partner?.GuildName, partner?.JobState ?? JobSuitRules.None);
        services.MainPopup?.OpenBeside(window.Root, fresh);
    }

    void EndExchange()
    {
        myOffer.Clear();
        partnersOffer.Clear();
        exchangeWindow?.Close();
    }

    void OnPartyMemberTapped(PartyMember member)
    {
        // An id of 0 means that the name wasn't found, and nothing is selected.
        if (GameIdByName(member.Name) is not 0 and var uid)
            SelectByGameId(uid, "a party slot");
    }

    void OnPartyChanged() => hud?.SetPartyLeader(partyFeature?.IAmLeader == true);

    /// <summary>Another player's question that no feature answers.</summary>
    void OnQuestion(ServerQuestion question)
    {
        const byte exchange = 1, guild = 5;
        const int guildBox = 15;

        // Questions with a running feature stop here, so the guild case below is reached only
        // while there is no guild feature.
        if (HasOwner(question.Type))
            return;
        var asker = Find(question.FromUid);
        var name = asker?.DisplayName ?? "Someone";
        switch (question.Type)
        {
            case guild:
                // The guild is added in brackets when known, as in "Ana invites you to the guild
                // [Oaks]"; otherwise the sentence ends before it.
                var named = asker?.GuildName is { Length: > 0 } its ? $" [{its}]" : "";
                messageBox?.AskNumbered(guildBox, null, $"{name} invites you to the guild{named}", "Join", "Decline",
                    yes => Send(GuildProtocol.AnswerInvite(yes)));
                break;
            // With the option off the request is declined at once and the player sees no box.
            case exchange when !ZyrOptions.Get(OptionSet.GameIndex.ExchangeRequest):
                Send(SimpleQuestionProtocol.Answer(false));
                break;
            case exchange:
                if (asker is not { Kind: SpawnKind.Player })
                    return;
                inviteBox?.AskTrade(name, yes => Send(SimpleQuestionProtocol.Answer(yes)));
                break;
            default:
                ZyrErrorLog.Refusal("question from " + name, question.Type);
                break;
        }
    }

    // Features answer these themselves as soon as they run.
    bool HasOwner(byte question) => question switch
    {
        2 or 3 => partyFeature != null,
        ResurrectProtocol.QuestionSkill or ResurrectProtocol.QuestionMutation => Feature<ZyrResurrectFeature>() != null,
        5 or 6 => Feature<ZyrGuildFeature>() != null,
        7 => Feature<ZyrInstanceEntryFeature>() != null,
        9 => Feature<ZyrAcademyFeature>() != null,
        10 => Feature<ZyrGuildWarFeature>() != null,
        _ => false,
    };
}
