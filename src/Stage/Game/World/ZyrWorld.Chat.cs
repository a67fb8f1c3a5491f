using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Net;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Chat lines in both directions.
public sealed partial class ZyrWorld
{
    const byte FirstJobChat = 20, LastJobChat = 23;

    /// <summary>Longest name that a command takes.</summary>
    const int LongestName = 13;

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
        if ((type, message.SenderName) is (ChatType.Global, "VZYRGUARD_NOTIFY") or (ChatType.Private, "VZYRGUARD_EVENT_MSG") || IsJobChat(type))
            return;
        var speaker = Find(message.SenderUniqueId);
        if (speaker is { IsMe: true } && type is (ChatType.All or ChatType.AllGm))
            return;
        var name = message.SenderName ?? speaker?.DisplayName ?? (message.SenderUniqueId == 0 ? null : $"#{message.SenderUniqueId}");
        if (ChatProtocol.DropsMyOwnLine(type, name, MyName68) || type == ChatType.Private && !ZyrOptions.Get(OptionSet.GameIndex.Whisper))
            return;
        var sender = JobSuitRules.ChatSender(type, name, speaker is { Kind: SpawnKind.Player }, speaker?.JobState ?? JobSuitRules.None, jobParty: false);
        var text = NoticeText.WithoutBreaks(message.Text);
        if (type == ChatType.Stall)
        {
            stallWindow?.AddChatLine(StallChat.Line(sender, text));
            return;
        }
        hud?.AddChat(type, sender, text);
        if (type is ChatType.All or ChatType.AllGm or ChatType.Npc)
            ShowSpeech(speaker, (byte)type, text);
        else if (type == ChatType.Global)
            ShowSpeech(FindSpeaker(sender), (byte)type, text);
    }

    /// <summary>The server has taken what I said, or refused it.</summary>
    void OnChatSent(Packet packet)
    {
        var result = ChatProtocol.ReadSendResult(packet, out var type, out var index, out _);
        if (result is not (ChatProtocol.Sent or ChatProtocol.Refused) || !chatOutbox.Take(type, index, out var receiver, out var said) || result == ChatProtocol.Refused)
            return;
        var isWhisper = type == ChatType.Private;
        if (type == ChatType.Stall)
            stallWindow?.AddChatLine(StallChat.Line(JobSuitRules.MyChatName(type, MyName68, me.Name, myJobState), NoticeText.WithoutBreaks(said)));
        if (type is ChatType.Notice or ChatType.Stall || IsJobChat(type) || isWhisper && !ZyrOptions.Get(OptionSet.GameIndex.Whisper))
            return;
        var text = NoticeText.WithoutBreaks(said);
        hud?.AddChat(type, isWhisper ? receiver : JobSuitRules.MyChatName(type, MyName68, me.Name, myJobState), text, outgoing: isWhisper);
        if (type is ChatType.All or ChatType.AllGm)
            ShowSpeech(player, (byte)type, text);
    }

    static bool IsJobChat(ChatType type) => (byte)type is >= FirstJobChat and <= LastJobChat;

    void Notice(string? text)
    {
        if (!string.IsNullOrEmpty(text))
            hud?.ShowNotice(text);
    }

    /// <summary>Sends what was typed, by channel.</summary>
    void OnChatSubmit(string? text)
    {
        const string whisper = "/pm ";
        text = text?.Trim() ?? "";
        if (text.Length == 0 || hud == null)
            return;
        if (JobChat.TryTake(ServerConfig, text, out var toJob))
        {
            if (agent != null && toJob.Length > 0)
                Say(JobChat.Spoken, toJob);
            return;
        }
        var (type, receiver) = (hud.ChatChannel, hud.ChatChannel == ChatType.Private ? hud.ChatReceiver : null);
        if (text.StartsWith(whisper, StringComparison.OrdinalIgnoreCase))
        {
            if (text.Split(' ', 3, StringSplitOptions.RemoveEmptyEntries) is not [_, var name, var words])
                return;
            (type, receiver, text) = (ChatType.Private, name, words);
        }
        else if (type == ChatType.All && me.IsGm)
            type = ChatType.AllGm;
        if (type == ChatType.Private && string.IsNullOrEmpty(receiver))
            return;
        if (agent == null)
        {
            hud.AddChat(type, receiver ?? me.Name, text, outgoing: type == ChatType.Private);
            if (type is ChatType.All or ChatType.AllGm)
                ShowSpeech(player, (byte)type, text);
        }
        else if (type == ChatType.Guild && MyGuild is not { Exists: true })
            Notice(services.Text("UIIT_MSG_GUILD_NON_EXISTING", "Cannot carry this function out because you do not belong to the guild."));
        else if (type == ChatType.Party && !party.Exists)
            services.SystemLine(services.Text("UIIT_MSG_PARTYERR_CANT_FIND_PARTY", "Cannot find the corresponding party."), PartyLine);
        else
            Say(type, text, receiver);
    }

    const byte PartyLine = 4;

    void Say(ChatType type, string text, string? receiver = null)
    {
        var index = chatOutbox.NextIndex();
        chatOutbox.Add(type, index, receiver, text);
        Send(ChatProtocol.Say(type, index, text, receiver));
    }

    void OnChatCommand(ChatCommand command, string name)
    {
        if (name.Length is 0 or > LongestName)
            return;
        switch (command)
        {
            case ChatCommand.FriendInvite:
                Send(CommunityProtocol.Invite(name));
                break;
            case ChatCommand.GuildInvite when GameIdByName(name) is not 0 and var uid && uid != me.UniqueId:
                Send(GuildProtocol.Invite(uid));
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
    /// <returns>False when there is none.</returns>
    bool SendGlobalChat(string text)
    {
        const byte general = 0;

        BindGlobalChat();
        switch (GlobalChat.Validate(globalChat.Turns, text, line => hud?.Chat?.IsRestricted(line) == true))
        {
            case GlobalChat.Check.NoTurns:
                return false;
            case GlobalChat.Check.Restricted:
                services.SystemLine(services.Text(GlobalChat.RestrictedKey, "Special or invalid letters are included"), general);
                break;
            case GlobalChat.Check.Empty:
                services.SystemLine(services.Text(GlobalChat.PromptKey, "Send your message to all players"), general);
                break;
            case var _ when globalChat.Request(services.Inventory?.Get(globalChat.Slot)?.Ref?.Type, text) is { } request:
                if (agent != null)
                    Send(request);
                else
                    hud?.AddChat(ChatType.Global, me.Name, text);
                break;
        }
        return true;
    }

    /// <summary>Chooses the item that pays for lines to everybody.</summary>
    void BindGlobalChat()
    {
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
        if (hud?.ChatPanel is not { IsOpen: true })
            globalChat.Close();
        globalChat.Open(slot, services.Inventory?.Get(slot)?.Stack ?? 0);
        hud?.ChatPanel?.OpenGlobal();
    }

    /// <summary>Lines that are left to say, for the panel that offers it.</summary>
    int GlobalTurns()
    {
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
        foreach (var entity in entities.All)
            if (entity.Lives() && entity.Kind != SpawnKind.Cos && entity.DisplayName == name && !(best?.CreationOrder <= entity.CreationOrder))
                best = entity;
        return best;
    }

    /// <summary>My name as the server writes it in chat lines.</summary>
    string MyName68 => myShownName ?? me.Name ?? "";
}
