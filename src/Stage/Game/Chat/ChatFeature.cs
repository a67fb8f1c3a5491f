using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Stage.Game;

/// <summary>What is said and heard in the world, as lines of the chat and over heads.</summary>
public sealed partial class ChatFeature : WorldFeature
{
    readonly GameData data;
    readonly WorldLine line;
    readonly WorldPeople people;
    readonly Myself my;
    readonly WorldModels models;
    readonly ZyrHud hud;
    readonly ZyrStallWindow stall;

    /// <summary>What the server hasn't taken yet.</summary>
    readonly ChatOutbox outbox = new();

    public ChatFeature(GameData data, WorldLine line, WorldPeople people, Myself my, WorldModels models, ZyrHud hud, ZyrStallWindow stall)
    {
        (this.data, this.line, this.people, this.my, this.models) = (data, line, people, my, models);
        (this.hud, this.stall) = (hud, stall);
        stall.SendChat = SayInStall;
        if (hud.ChatPanel is { } panel)
            (panel.SendGlobal, panel.GlobalTurns, panel.Closed, panel.MyJob) = (SayToAll, TurnsLeft, payment.Close, () => my.Character.JobType);
        if (hud.Chat is not { } chat)
            return;
        chat.MyName = () => my.Character.Name;
        chat.SelectedPlayerName = () => World.Target is { Gone: false, Kind: SpawnKind.Player, IsMe: false } target ? target.DisplayName : null;
        chat.InJob = () => my.InJob;
        chat.IsGm = () => my.Character.IsGm;
        chat.ConsoleLine += text => Console()?.Enter(text);
        chat.CommandEntered += (command, name) => OnCommand(command, name ?? "");
    }

    /// <summary>Points for the item mall, as the server tells them by chat.</summary>
    public int ItemPoints { get; private set; }

    protected override void Attached()
    {
        On(ChatProtocol.Receive, packet => OnHeard(ChatProtocol.Read(packet)));
        On(ChatProtocol.SendResponse, OnTaken);
        On(ChatSendLock.ServerBlockOpcode, packet => hud.Chat?.ServerBlock(packet.ReadUInt8()));
        Action open = () => Console()?.ToggleConsole();
        World.MainPopup?.OpenGlobalChat = slot => OpenGlobal(slot);
        Listen(() => World.RegisterMenu(WorldInput.ConsoleMenu, open), () => World.UnregisterMenu(WorldInput.ConsoleMenu, open));
    }

    protected override void Detached() => World.MainPopup?.OpenGlobalChat = null;

    void OnHeard(ChatMessage message)
    {
        var type = message.Type;
        if (ItemPointsChat.TryRead(message, out var points))
        {
            ItemPoints = points;
            World.MainPopup?.SetItemPoints(points);
            return;
        }
        // Other features show these.
        if (TextNotification.IsNotification(message) || EventMessage.IsEventMessage(message))
            return;
        if (JobChat.IsJobType(type))
        {
            if (JobChat.Shows(World.ServerConfig, type))
                hud.Chat?.Add(type, JobChat.Line(type, message.SenderName, NoticeText.WithoutBreaks(message.Text)), HudRules.ChatColor(type));
            return;
        }
        var speaker = people.Find(message.SenderUniqueId);
        if (speaker is { IsMe: true } && type is (ChatType.All or ChatType.AllGm))
            return;
        var name = message.SenderName ?? speaker?.DisplayName ?? (message.SenderUniqueId == 0 ? null : $"#{message.SenderUniqueId}");
        if (ChatProtocol.DropsMyOwnLine(type, name, my.ShownName) || type == ChatType.Private && !ZyrOptions.Get(OptionSet.GameIndex.Whisper))
            return;
        var sender = JobSuitRules.ChatSender(type, name, speaker is { Kind: SpawnKind.Player }, speaker?.JobState ?? JobSuitRules.None, models.Party.JobParty);
        // A job's mark is no part of the name that was blocked.
        if (ChatBlockList.Blockable(type) && World.Community is { } known && (known.IsChatBlocked(name) || known.IsChatBlocked(sender)))
            return;
        var text = NoticeText.WithoutBreaks(message.Text);
        if (type == ChatType.Stall)
        {
            stall.AddChatLine(StallChat.Line(sender, text));
            return;
        }
        hud.AddChat(type, sender, text, style: World.ChatStyles?.StyleOf(message) ?? default);
        if (IsSpoken(type, byMe: false))
            ShowOver(speaker, type, text);
        else if (type == ChatType.Global)
            ShowOver(Speaker(sender), type, text);
    }

    /// <summary>The server has taken what I said, or refused it.</summary>
    void OnTaken(Packet packet)
    {
        var result = ChatProtocol.ReadSendResult(packet, out var type, out var index, out var error);
        if (result is not (ChatProtocol.Sent or ChatProtocol.Refused))
            return;
        var isMine = outbox.Take(type, index, out var receiver, out var said);
        if (result == ChatProtocol.Refused)
        {
            World.Notice(HudRules.ChatError(error, receiver, Text));
            if (isMine && ChatProtocol.IsTypedInChat(type))
            {
                hud.ChatPanel?.GiveBack(ChatProtocol.AsTyped(type, receiver, said));
                World.ChatStyles?.KeepLink(said);
            }
            return;
        }
        if (!isMine)
            return;
        var isWhisper = type == ChatType.Private;
        var (myName, text) = (JobSuitRules.MyChatName(type, my.ShownName, my.Character.Name, my.JobState), NoticeText.WithoutBreaks(said));
        if (type == ChatType.Stall)
            stall.AddChatLine(StallChat.Line(myName, text));
        if (type is ChatType.Notice or ChatType.Stall || JobChat.IsJobType(type) || isWhisper && !ZyrOptions.Get(OptionSet.GameIndex.Whisper))
            return;
        hud.AddChat(type, isWhisper ? receiver : myName, text, outgoing: isWhisper, style: World.ChatStyles?.StyleOfMine(type, text) ?? default);
        if (IsSpoken(type, byMe: true))
            ShowOver(my.Figure, type, text);
    }

    string? Text(string key) => data.Names?.Get(key);
}
