namespace ZyrMobile.Stage.Game;

// What the player types, and to whom it goes.
public sealed partial class ChatFeature
{
    /// <summary>Sends what was typed to whom its first character names.</summary>
    /// <returns>False when it went nowhere.</returns>
    public bool Submit(string typed)
    {
        string? receiver = null;
        ChatType type;
        if (JobChat.TryTake(World.ServerConfig, typed, out var text))
            type = JobChat.Job;
        else if (!typed.StartsWith(ChatPrefix.WhisperCommand, StringComparison.OrdinalIgnoreCase))
            type = HudRules.ParseInput(typed, out text, out receiver);
        else if (typed.Split(' ', 3, StringSplitOptions.RemoveEmptyEntries) is [_, var name, var words])
            (type, receiver, text) = (ChatType.Private, name, words);
        else
            return false;
        if (type == ChatType.All && my.Character.IsGm)
            type = ChatType.AllGm;
        if (text.Length == 0 || type == ChatType.Private && string.IsNullOrEmpty(receiver))
            return false;
        if (line.Offline)
        {
            hud.AddChat(type, receiver ?? my.Character.Name, text, outgoing: type == ChatType.Private);
            if (IsSpoken(type, byMe: true))
                ShowOver(my.Figure, type, text);
            return true;
        }
        if (type == ChatType.Guild && !models.Guild.Exists)
        {
            World.Notice(World.Text("UIIT_MSG_GUILD_NON_EXISTING", "Cannot carry this function out because you do not belong to the guild."));
            return false;
        }
        if (type == ChatType.Party && !models.Party.Exists)
        {
            World.SystemLine(World.Text("UIIT_MSG_PARTYERR_CANT_FIND_PARTY", "Cannot find the corresponding party."), SystemLineKind.Party);
            return false;
        }
        Say(type, text, receiver);
        return true;
    }

    void Say(ChatType type, string text, string? receiver = null)
    {
        var index = outbox.NextIndex();
        outbox.Add(type, index, receiver, text);
        hud.Chat?.NoteWhisper(receiver, isTaken: false);
        var request = ChatProtocol.Say(type, index, text, receiver);
        if (ChatProtocol.IsTypedInChat(type))
            World.ChatStyles?.AppendLink(request, type, text);
        line.Send(request);
    }

    void SayInStall(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return;
        if (line.Offline)
            stall.AddChatLine($"{my.Character.Name}:{text}");
        else
            Say(ChatType.Stall, text);
    }

    void OnCommand(ChatCommand command, string name)
    {
        if (name.Length is 0 or > CommunityProtocol.BlockNameLimit)
            return;
        switch (command)
        {
            case ChatCommand.FriendInvite:
                World.Community?.AddFriend(name);
                break;
            case ChatCommand.GuildInvite when people.PlayerNamed(name) is { } player && player.UniqueId != my.UniqueId:
                line.Send(GuildProtocol.Invite(player.UniqueId));
                break;
            case ChatCommand.Block:
                World.Community?.BlockChat(name);
                break;
            case ChatCommand.Unblock:
                World.Community?.UnblockChat(name);
                break;
            case ChatCommand.WhisperBlock or ChatCommand.WhisperUnblock:
                line.Send(CommunityProtocol.BlockWhisper(command == ChatCommand.WhisperBlock, name));
                break;
        }
    }

    /// <summary>The game master's console, which speaks through the chat.</summary>
    ZyrGmConsoleFeature? Console()
    {
        var open = World.GmConsole;
        if (open != null)
            (open.SendNotice, open.SendChat) = (text => SayAsMaster((byte)ChatType.Notice, text), SayAsMaster);
        return open;
    }

    void SayAsMaster(byte type, string? text)
    {
        if (string.IsNullOrEmpty(text))
            return;
        if (line.Offline)
            hud.AddChat((ChatType)type, my.Character.Name, text);
        else
            Say((ChatType)type, text);
    }
}
