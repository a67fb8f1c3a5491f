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
        BlockedChat.Remove(name);
        SaveBlocked();
        Tell("UIIT_MSG_CHAT_ADMISSION", "Removed message block from [%s].", name);
    }

    /// <summary>Asks whom to block.</summary>
    /// <param name="whispers">By the server, which keeps their whispers back; otherwise all their lines are hidden here.</param>
    public void AskAddBlock(bool whispers) => AskName("UIIT_STT_BLOCKMAN_ENTRY_WND", "Enter the character name you wish to block.", CommunityProtocol.BlockNameLimit, name =>
    {
        if (whispers)
            World.Send(CommunityProtocol.BlockWhisper(true, name));
        else
            BlockChat(name);
    });

    public void AskRemoveBlock(bool whispers, string name) => Ask("UIIT_STT_BLOCKMAN_DELETE_WND", "Delete [%s] from the block list?", name, () =>
    {
        if (whispers)
            World.Send(CommunityProtocol.BlockWhisper(false, name));
        else
            UnblockChat(name);
    });

    void OnBlocked(Packet packet)
    {
        if (!CommunityProtocol.TryReadBlockResult(packet, out var result))
            return;
        Community.Apply(result);
        if (result.Text is var (key, fallback))
            Tell(key, fallback, result.Name);
    }

    void SaveBlocked()
    {
        Preferences.Current.Set(ChatBlockKey, BlockedChat.Write());
        Preferences.Current.Save();
    }
}
