namespace ZyrMobile.Data;

/// <summary>What the chat panel shows.</summary>
public static partial class ChatPanelRules
{
    public enum Tab { All, Global, Whisper, Party, Guild, Union, Academy, Job }
}
