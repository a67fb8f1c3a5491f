using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// Whose words the player doesn't want to read. The server keeps whispers back, this computer hides all other lines.
public sealed partial class ZyrCommunityFeature
{
    public void BlockChat(string name)
    {
        name = name.Trim();
        if (name.Length == 0)
            return;
        ReadBlocked();
        if (BlockedChat.Holds(name))
            Tell("UIIT_MSG_COSPETERR_PETNAME_SUMENESS", "Name already exists.");
        else if (!BlockedChat.Add(name))
            Tell("UIIT_STT_BLOCKMAN_DELETE_LISTFULL", "Cannot register any more users to block list.");
        else
        {
            SaveBlocked();
            Tell("UIIT_MSG_CHAT_BLOCK_MSG", "Blocked message from [%s].", name);
        }
    }

    public void UnblockChat(string name)
    {
        name = name.Trim();
        if (name.Length == 0)
            return;
        ReadBlocked();
        BlockedChat.Remove(name);
        SaveBlocked();
        Tell("UIIT_MSG_CHAT_ADMISSION", "Removed message block from [%s].", name);
    }

    void OnBlocked(Packet packet)
    {
        if (!CommunityProtocol.TryReadBlockResult(packet, out var result))
            return;
        Community.Apply(result);
        if (result.Text is var (key, fallback))
            Tell(key, fallback, result.Name);
    }

    /// <summary>Another window of the game may have changed the list since.</summary>
    void ReadBlocked()
    {
        Preferences.Current.Refresh(ChatBlockKey);
        BlockedChat.Take(Preferences.Current.Get(ChatBlockKey, ""));
    }

    void SaveBlocked()
    {
        Preferences.Current.Set(ChatBlockKey, BlockedChat.Write());
        Preferences.Current.Save();
    }
}
