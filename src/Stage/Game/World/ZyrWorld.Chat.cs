using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Chat lines in both directions.
public sealed partial class ZyrWorld
{
    void OnChat(ChatMessage message)
    {
    }

    void OnChatSent(Packet packet)
    {
    }

    void Notice(string? text)
    {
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
    string MyName68 => "";
}
