/*
 * Takes chat lines from the server to the screen and typed lines to the server. OnChat picks out
 * messages meant for other uses, then filters and names the rest for the chat window, the stall
 * window or a bubble. OnChatSubmit works out type and receiver, and Say files each line in
 * chatOutbox before sending it, so that OnChatSent can show it or give it back as a draft once the
 * answer comes. With no agent there is no answer, so lines are shown at once. SendGlobalChat goes
 * round the outbox and pays with the item chosen in globalChat.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Chat lines in both directions.
public sealed partial class ZyrWorld
{
    /// <summary>
    /// Lines sent and not yet answered, found again by type and index. OnChatSent takes them out
    /// one at a time, KeepDrafts all at once.
    /// </summary>
    readonly ChatOutbox chatOutbox = new();
    readonly WholeChatSlot globalChat = new();

    void OnChat(ChatMessage message)
    {
        var type = message.Type;
        if (ItemPointsChat.TryRead(message, out var points))
        {
            ItemPoints = points;
            services.MainPopup?.SetItemPoints(points);
            return;
        }
        // Features show these.
        if (TextNotification.IsNotification(message) || EventMessage.IsEventMessage(message))
            return;
        // Job lines leave here, before the block list and the check for my own lines. OnChatSent
        // doesn't show them either, so a job line of mine appears only if it arrives here.
        if (JobChat.IsJobType(type))
        {
            if (JobChat.Shows(ServerConfig, type))
                hud?.Chat?.Add(type, JobChat.Line(type, message.SenderName, NoticeText.WithoutBreaks(message.Text)), HudRules.ChatColor(type));
            return;
        }
        var speaker = Find(message.SenderUniqueId);
        // OnChatSent has shown my own open chat already; without this it would stand there twice.
        if (speaker is { IsMe: true } && type is (ChatType.All or ChatType.AllGm))
            return;
        // The name in the message wins, then that of the entity in sight. Failing both, sender 500
        // becomes "#500", and id 0 leaves the name null.
        var name = message.SenderName ?? speaker?.DisplayName ?? (message.SenderUniqueId == 0 ? null : $"#{message.SenderUniqueId}");
        // The && binds tighter than the ||, so the whisper option holds back private lines only.
        if (ChatProtocol.DropsMyOwnLine(type, name, MyName68) || type == ChatType.Private && !ZyrOptions.Get(OptionSet.GameIndex.Whisper))
            return;
        // From here on the name is the one the job suit rules give. The block list, the windows
        // and the search for a global speaker all work with that one, not with the raw name.
        var sender = JobSuitRules.ChatSender(type, name, speaker is { Kind: SpawnKind.Player }, speaker?.JobState ?? JobSuitRules.None, party.JobParty);
        if (ChatBlockList.Blockable(type) && Feature<ZyrCommunityFeature>()?.IsChatBlocked(sender) == true)
            return;
        var text = NoticeText.WithoutBreaks(message.Text);
        if (type == ChatType.Stall)
        {
            stallWindow?.AddChatLine(StallChat.Line(sender, text));
            return;
        }
        hud?.AddChat(type, sender, text, style: Feature<ZyrChatAdvancedFeature>()?.StyleOf(message) ?? default);
        // A bubble needs an entity. Open and NPC chat have it by id; a global line is matched by
        // name and gets no bubble when nobody here bears it.
        if (type is ChatType.All or ChatType.AllGm or ChatType.Npc)
            ShowSpeech(speaker, (byte)type, text);
        else if (type == ChatType.Global)
            ShowSpeech(FindSpeaker(sender), (byte)type, text);
    }

    /// <summary>The server has taken what I said, or refused it.</summary>
    void OnChatSent(Packet packet)
    {
        var result = ChatProtocol.ReadSendResult(packet, out var type, out var index, out var error);
        // With another result the line stays in the outbox.
        if (result is not (ChatProtocol.Sent or ChatProtocol.Refused))
            return;
        // Taken out before the result is looked at, so a refused line leaves the outbox just as a
        // sent one does.
        var isMine = chatOutbox.Take(type, index, out var receiver, out var said);
        if (result == ChatProtocol.Refused)
        {
            // The reason is shown even when the outbox had no such line. Only text typed in the
            // chat box becomes a draft, put back into the form it was typed in.
            Notice(HudRules.ChatError(error, receiver, GameText));
            if (isMine && ChatProtocol.IsTypedInChat(type))
                Drafts.Keep(ChatProtocol.AsTyped(type, receiver, said));
            return;
        }
        if (!isMine)
            return;
        var isWhisper = type == ChatType.Private;
        if (type == ChatType.Stall)
            stallWindow?.AddChatLine(StallChat.Line(JobSuitRules.MyChatName(type, MyName68, me.Name, myJobState), NoticeText.WithoutBreaks(said)));
        if (type is ChatType.Notice or ChatType.Stall || JobChat.IsJobType(type) || isWhisper && !ZyrOptions.Get(OptionSet.GameIndex.Whisper))
            return;
        var text = NoticeText.WithoutBreaks(said);
        // A whisper is listed under its receiver and marked as outgoing; other lines carry my own
        // chat name.
        hud?.AddChat(type, isWhisper ? receiver : JobSuitRules.MyChatName(type, MyName68, me.Name, myJobState), text, outgoing: isWhisper,
            style: Feature<ZyrChatAdvancedFeature>()?.StyleOfMine(type, text) ?? default);
        if (type is ChatType.All or ChatType.AllGm)
            ShowSpeech(player, (byte)type, text);
    }

    void Notice(string? text)
    {
        if (!string.IsNullOrEmpty(text))
            hud?.ShowNotice(text);
    }

    /// <summary>Sends what was typed to whom its first character names.</summary>
    /// <returns>False when it went nowhere.</returns>
    bool OnChatSubmit(string line)
    {
        string? receiver = null;
        ChatType type;
        // The order matters: a job line is recognised first, then the whisper command, and the
        // general prefixes get what is left.
        if (JobChat.TryTake(ServerConfig, line, out var text))
            type = JobChat.Job;
        else if (!line.StartsWith(ChatPrefix.WhisperCommand, StringComparison.OrdinalIgnoreCase))
            type = HudRules.ParseInput(line, out text, out receiver);
        else if (line.Split(' ', 3, StringSplitOptions.RemoveEmptyEntries) is [_, var name, var words])
            (type, receiver, text) = (ChatType.Private, name, words);
        else
            return false;
        // Done before the branches below, so a game master's open chat has the same type with and
        // without a server.
        if (type == ChatType.All && me.IsGm)
            type = ChatType.AllGm;
        if (text.Length == 0 || type == ChatType.Private && string.IsNullOrEmpty(receiver))
            return false;
        if (agent == null)
        {
            hud?.AddChat(type, receiver ?? me.Name, text, outgoing: type == ChatType.Private);
            if (type is ChatType.All or ChatType.AllGm)
                ShowSpeech(player, (byte)type, text);
            return true;
        }
        // Guild and party are checked here, so that a line nobody could get neither enters the
        // outbox nor goes out.
        if (type == ChatType.Guild && !models.Guild.Exists)
        {
            Notice(services.Text("UIIT_MSG_GUILD_NON_EXISTING", "Cannot carry this function out because you do not belong to the guild."));
            return false;
        }
        if (type == ChatType.Party && !party.Exists)
        {
            services.SystemLine(services.Text("UIIT_MSG_PARTYERR_CANT_FIND_PARTY", "Cannot find the corresponding party."), PartyLine);
            return false;
        }
        // Long text goes out in pieces, each with its own index and its own answer. Of three
        // pieces the first two say that more follows and the last doesn't.
        var parts = ChatProtocol.Parts(text).ToList();
        for (var i = 0; i < parts.Count; i++)
            Say(type, parts[i], receiver, moreFollows: i < parts.Count - 1);
        return true;
    }

    /// <summary>What nobody has heard yet is there again after the next login.</summary>
    void KeepDrafts()
    {
        // TakeAll hands over the unanswered lines; text still in the input box is kept by the
        // panel below.
        foreach (var line in chatOutbox.TakeAll())
            Drafts.Keep(line);
        hud?.ChatPanel?.KeepTyped();
    }

    const byte PartyLine = 4;

    void Say(ChatType type, string text, string? receiver = null, bool moreFollows = false)
    {
        var index = chatOutbox.NextIndex();
        // Filed before it is sent, because OnChatSent can only show or restore what the outbox
        // holds.
        chatOutbox.Add(type, index, receiver, text);
        var request = ChatProtocol.Say(type, index, text, receiver);
        // The link is written into the request itself, so it has to be there before Send.
        Feature<ZyrChatAdvancedFeature>()?.AppendLink(request, type, text, moreFollows: moreFollows);
        Send(request);
    }

    void OnChatCommand(ChatCommand command, string name)
    {
        if (name.Length is 0 or > CommunityProtocol.BlockNameLimit)
            return;
        switch (command)
        {
            case ChatCommand.FriendInvite:
                Send(CommunityProtocol.Invite(name));
                break;
            // The name must belong to a known id other than mine. My own name fails the guard and
            // falls to the next case, which reports it like a name nobody has.
            case ChatCommand.GuildInvite when GameIdByName(name) is not 0 and var uid && uid != me.UniqueId:
                Send(GuildProtocol.Invite(uid));
                break;
            case ChatCommand.GuildInvite:
                Notice(HudRules.ChatError(HudRules.NobodyOfThatName, name, GameText));
                break;
            case ChatCommand.Block:
                Feature<ZyrCommunityFeature>()?.BlockChat(name);
                break;
            case ChatCommand.Unblock:
                Feature<ZyrCommunityFeature>()?.UnblockChat(name);
                break;
            case ChatCommand.WhisperBlock or ChatCommand.WhisperUnblock:
                Send(CommunityProtocol.BlockWhisper(command == ChatCommand.WhisperBlock, name));
                break;
        }
    }

    /// <summary>Says something to everybody on the server, which uses up an item.</summary>
    /// <returns>False when it didn't go out.</returns>
    bool SendGlobalChat(string text)
    {
        const byte general = 0;

        // Must come before Validate, which judges by the turns of the chosen item.
        BindGlobalChat();
        switch (GlobalChat.Validate(globalChat.Turns, text, line => hud?.Chat?.IsRestricted(line) == true))
        {
            case GlobalChat.Check.NoTurns:
                return false;
            case GlobalChat.Check.Restricted:
                services.SystemLine(services.Text(GlobalChat.RestrictedKey, "Special or invalid letters are included"), general);
                return false;
            case GlobalChat.Check.Empty:
                services.SystemLine(services.Text(GlobalChat.PromptKey, "Send your message to all players"), general);
                return false;
        }
        var payment = services.Inventory?.Get(globalChat.Slot);
        // No request means nothing was sent and no draft is touched, so the caller may keep the
        // text.
        if (globalChat.Request(payment?.Ref?.Type, text) is not { } request)
            return false;
        Feature<ZyrChatAdvancedFeature>()?.AppendLink(request, ChatType.Global, text, payment!.RefItemId);
        if (agent != null)
            Send(request);
        else
            hud?.AddChat(ChatType.Global, me.Name, text);
        // The next item pays for what didn't fit.
        Drafts.Keep(text[ChatProtocol.FitText(text).Length..]);
        // If 100 of 130 characters fit, the last 30 are the draft by now, and the call still
        // counts as sent.
        return true;
    }

    /// <summary>Chooses the item that pays for lines to everybody.</summary>
    void BindGlobalChat()
    {
        // An item already chosen stays. Otherwise the first fitting one in bag order is opened,
        // with its stack as the number of turns.
        if (globalChat.IsOpen || services.Inventory is not { } bag)
            return;
        foreach (var slot in bag.BagSlots)
            if (bag.Get(slot) is { Ref.Type: var type } item && GlobalChat.IsGlobalChatItem(type))
            {
                globalChat.Open(slot, item.Stack);
                return;
            }
    }

    /// <summary>The player uses such an item.</summary>
    void OpenGlobalChat(int slot)
    {
        // With the panel shut an earlier choice is dropped first. An empty slot opens with a stack
        // of 0.
        if (hud?.ChatPanel is not { IsOpen: true })
            globalChat.Close();
        globalChat.Open(slot, services.Inventory?.Get(slot)?.Stack ?? 0);
        hud?.ChatPanel?.OpenGlobal();
    }

    /// <summary>Lines that are left to say, for the panel that offers it.</summary>
    int GlobalTurns()
    {
        // Asking for the number can itself choose an item, since without one there are no turns to
        // count.
        BindGlobalChat();
        return globalChat.Turns;
    }

    void SendStallChat(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return;
        if (agent != null)
            Say(ChatType.Stall, text);
        else
            stallWindow?.AddChatLine($"{me.Name}:{text}");
    }

    ZyrGmConsoleFeature? Console()
    {
        var console = Feature<ZyrGmConsoleFeature>();
        // Both delegates are set on each call, so the console has them before it opens or takes a
        // line, whenever the feature was attached.
        if (console != null)
            (console.SendNotice, console.SendChat) = (SendGmNotice, SendGmChat);
        return console;
    }

    void OpenGmConsole() => Console()?.ToggleConsole();
    void OnGmConsoleLine(string line) => Console()?.Enter(line);

    void SendGmNotice(string? text) => SendGmChat((byte)ChatType.Notice, text);

    void SendGmChat(byte type, string? text)
    {
        if (string.IsNullOrEmpty(text))
            return;
        if (agent == null)
            hud?.AddChat((ChatType)type, me.Name, text);
        else
            Say((ChatType)type, text);
    }

    /// <summary>
    /// A missing or dead speaker shows nothing. When a game master says ";hi", the bubble reads
    /// "hi" in the plain colour, while the chat window got the text with its semicolon.
    /// </summary>
    static void ShowSpeech(ZyrEntity? who, byte type, string? text)
    {
        const uint plain = 0xFFFFFFFF;

        if (!who.Lives() || string.IsNullOrEmpty(text))
            return;
        // A game master speaks like everybody else when he wants to.
        if (type == (byte)ChatType.AllGm && text.StartsWith(';'))
            who.Say(text[1..], plain);
        else
            who.Say(text, HudRules.ChatColor((ChatType)type));
    }

    /// <summary>Who has been here longest under that name, me too.</summary>
    ZyrEntity? FindSpeaker(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        var best = player.Lives() && me.Name == name ? player : null;
        // While best is null the comparison is false, so its negation lets the first match in.
        // After that only a lower creation order wins: 5 replaces 7, but 7 doesn't replace 5. Cos
        // entities are passed over.
        foreach (var entity in entities.All)
            if (entity.Lives() && entity.Kind != SpawnKind.Cos && entity.DisplayName == name && !(best?.CreationOrder <= entity.CreationOrder))
                best = entity;
        return best;
    }

    /// <summary>My name as the server writes it in chat lines.</summary>
    string MyName68 => myShownName ?? me.Name ?? "";
}
