using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Chat lines in both directions.
public sealed partial class ZyrWorld
{
    const byte FirstJobChat = 20, LastJobChat = 23;

    readonly ChatOutbox chatOutbox = new();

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
            return;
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
    }

    void OnChatCommand(ChatCommand command, string name)
    {
    }

    void OnGmConsoleLine(string line)
    {
    }

    /// <summary>False when no turns are left.</summary>
    bool SendGlobalChat(string text) => false;

    /// <summary>Chooses the item that pays for lines to everybody.</summary>
    void BindGlobalChat()
    {
    }

    void OpenGlobalChat(int slot)
    {
    }

    void SendStallChat(string? text)
    {
    }

    void SendGmNotice(string? text)
    {
    }

    void SendGmChat(byte type, string? text)
    {
    }

    static void ShowSpeech(ZyrEntity? who, byte type, string? text)
    {
    }

    ZyrEntity? FindSpeaker(string? name) => null;

    /// <summary>My name as the server writes it in chat lines.</summary>
    string MyName68 => myShownName ?? me.Name ?? "";
}
